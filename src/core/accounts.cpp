#include "core/accounts.h"

#include "core/asking.h"
#include "core/client_tables.h"
#include "core/selected_client.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::Table;
using tables::Unit;

int GET_NEW_PK(const Table& accounts) {
    Cursor last(accounts, "PK");
    last.showDeleted();
    return last.last() ? int(last.integer(accounts.field("PK"))) + 1 : 1;
}

tables::RecordNumber appendAccount(Unit& unit, const Table& accounts, Record& account) {
    const Field& pk = accounts.field("PK");
    account.set(pk, unit.highest(accounts, pk, Unit::Deleted::Count) + 1);
    return unit.append(accounts, account);
}

void appendAccount(const Table& accounts, Record& account) {
    tables::RecordNumber number = 0;
    Unit::run(accounts, [&](Unit& unit) { number = appendAccount(unit, accounts, account); });
    account = accounts.record(number);
}

bool VALID_AC_PICTURE(const QString& lcACPicture, int lnACLength) {
    for (int position = 1; position <= lnACLength; ++position) {
        const QString character = lcACPicture.mid(position - 1, 1);  // none past the mask's end
        if (!character.isEmpty() && QString("9X-A").contains(character)) continue;
        asking().tell(
            "INVALID CHARACTER IN ACCOUNT FORMAT FIELD!",
            QString("An invalid character has been entered for the %1 character in the Account "
                    "Format field!\n\n"
                    "The only valid characters that you can enter are:  9,X,-, or A, and NO "
                    "spaces!\n\n"
                    "You entered %2 this character!")
                .arg(QString::number(position), character),
            Icon::Stop);
        return false;
    }
    return true;
}

void REMOVE_WP_REF() {
    const Table accounts = openMember(selectedClient().gcFileSelected, Member::COA);
    const Field* const references[] = {&accounts.field("WPREF1"), &accounts.field("WPREF2"),
                                       &accounts.field("WPREF3")};
    Unit::run(accounts, [&](Unit& unit) {
        for (Cursor account(accounts); account.next();)
            for (const Field* reference : references)
                if (!account.record().isBlank(*reference))
                    unit.put(accounts, account.number(), *reference, QString());
    });
}

}  // namespace core
