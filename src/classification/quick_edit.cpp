#include "classification/quick_edit.h"

#include "core/ledger/account_numbers.h"

namespace classification {

using tables::Written;

bool losesItsUses(const tables::Table& COA, const tables::Record& account, const QString& newACNO) {
    const QString ACNO = account.text(COA.field("ACNO"));
    if (ACNO.isEmpty() || core::isSameAccount(newACNO, ACNO)) return false;
    // An older release may have given the number twice; what names it means the first one.
    const auto meant = core::findAccount(COA, ACNO);
    return meant && meant->number() == account.number() &&
           core::isNamedAnywhere(core::stemOf(COA.path()), ACNO);
}

Edited editAccount(const tables::Table& COA, const tables::Record& account, const QuickEdit& edit) {
    const tables::Field& ACNO = COA.field("ACNO");
    tables::Record after = account;
    after.set(ACNO, edit.lcACNO);
    after.set(COA.field("ACNA"), edit.lcACNA);
    core::setType(after, edit.type);

    const bool isRenumbered = !core::isSameAccount(edit.lcACNO, account.text(ACNO));
    bool isTaken = false, isInUse = false;
    const Written written = tables::Unit::run(COA, [&](tables::Unit& unit) {
        const auto other = isRenumbered ? core::findAccount(COA, edit.lcACNO) : std::nullopt;
        isTaken = other && other->number() != account.number();
        isInUse = losesItsUses(COA, account, edit.lcACNO);
        if (!isTaken && !isInUse) unit.change(COA, account, after);
    });
    if (written == Written::ChangedMeanwhile) return Edited::ChangedMeanwhile;
    if (written == Written::DeletedMeanwhile) return Edited::DeletedMeanwhile;
    return isTaken ? Edited::NumberTaken : isInUse ? Edited::NumberInUse : Edited::Done;
}

}  // namespace classification
