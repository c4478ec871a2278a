#include "classification/quick_edit.h"

namespace classification {

using tables::Written;

Edited editAccount(const tables::Table& COA, const tables::Record& account, const QuickEdit& edit) {
    const tables::Field& ACNO = COA.field("ACNO");
    tables::Record after = account;
    after.set(ACNO, edit.lcACNO);
    after.set(COA.field("ACNA"), edit.lcACNA);
    core::setType(after, edit.type);

    const bool isRenumbered = !core::isSameAccount(edit.lcACNO, account.text(ACNO));
    bool isTaken = false;
    const Written written = tables::Unit::run(COA, [&](tables::Unit& unit) {
        const auto other = isRenumbered ? core::findAccount(COA, edit.lcACNO) : std::nullopt;
        isTaken = other && other->number() != account.number();
        if (!isTaken) unit.change(COA, account, after);
    });
    if (written == Written::ChangedMeanwhile) return Edited::ChangedMeanwhile;
    if (written == Written::DeletedMeanwhile) return Edited::DeletedMeanwhile;
    return isTaken ? Edited::NumberTaken : Edited::Done;
}

}  // namespace classification
