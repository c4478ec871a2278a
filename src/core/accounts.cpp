#include "core/accounts.h"

#include "core/account_map.h"
#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Money;
using tables::Record;
using tables::Table;
using tables::Unit;

namespace {

std::optional<Record> seekAccount(const Table& accounts, const QString& ACNO) {
    Cursor account(accounts, "ACNO");
    if (account.seekWhole(ACNO)) return account.record();
    const Mask mask = maskOf(accounts);
    if (mask.hasSeparators())
        for (const QString& spelling : mask.spellings(ACNO))
            if (account.seekWhole(spelling)) return account.record();
    return {};
}

}  // namespace

Mask accountMask(const QString& ACPIC, int ACLEN) {
    return Mask(ACPIC.isEmpty() ? QString(ACLEN, u'X') : ACPIC.left(ACLEN));
}

Mask accountMask() {
    const SelectedClient& client = selectedClient();
    return accountMask(client.gcACPIC, client.gnACLEN);
}

Mask maskIn(const Table& profile) {
    Cursor company(profile);
    if (!company.first()) return {};  // the client is just being made
    return accountMask(company.text(profile.field("ACPIC")),
                       int(company.integer(profile.field("ACLEN"))));
}

Mask maskOf(const Table& accounts) { return maskOf(stemOf(accounts.path())); }

Mask maskOf(const QString& stem) {
    if (isSelected(stem)) return accountMask();
    if (!exists(memberPath(stem, Member::COPRO))) return {};
    return maskIn(openMember(stem, Member::COPRO, {.readOnly = true}));
}

std::optional<Record> findAccount(const Table& accounts, const QString& ACNO) {
    if (accountKey(ACNO).isEmpty()) return {};
    const std::optional<Record> account = seekAccount(accounts, ACNO);
    return account || !accounts.mendIndex("ACNO") ? account : seekAccount(accounts, ACNO);
}

std::optional<Record> firstAccountFrom(const Table& accounts, const QString& beginning) {
    Cursor account(accounts, "ACNO");
    if (account.seek(accountKey(beginning))) return account.record();
    for (const QString& spelling : maskOf(accounts).spellings(beginning, Mask::As::Beginning))
        if (account.seek(accountKey(spelling))) return account.record();
    return {};
}

QString numberInChart(const Table& accounts, const QString& ACNO) {
    if (!maskOf(accounts).hasSeparators()) return ACNO;
    const std::optional<Record> account = findAccount(accounts, ACNO);
    return account ? account->text(accounts.field("ACNO")) : ACNO;
}

ChartNumbers::ChartNumbers(const Table& accounts) : numbers_(maskOf(accounts)) {
    if (!maskOf(accounts).hasSeparators()) return;
    const Field& ACNO = accounts.field("ACNO");
    for (Cursor account(accounts); account.next();)
        if (QString& first = numbers_[account.text(ACNO)]; first.isEmpty())
            first = account.text(ACNO);
}

std::vector<AccountType> accountTypes() {
    const Table table(platform::programFolder() + "ACCOUNT_TYPES.DBF", {.readOnly = true});
    const Field &ACTYPE = table.field("ACTYPE"), &ACTNO = table.field("ACTNO");
    std::vector<AccountType> types;
    for (Cursor type(table); type.next();)
        types.push_back({type.text(ACTYPE), int(type.integer(ACTNO))});
    return types;
}

void setType(Record& account, const AccountType& type) {
    account.set(account.layout().field("ACTYPE"), type.ACTYPE);
    account.set(account.layout().field("ACTNO"), type.ACTNO);
}

Record newAccount(const Table& accounts, const AccountType& type) {
    Record account = accounts.newRecord();
    account.set(accounts.field("SETUP"), today());
    setType(account, type);
    for (const Field& field : accounts.layout().fields())
        if (field.isNumber() && field.decimals == 2) account.set(field, Money());
    return account;
}

int GET_NEW_PK(const Table& accounts) {
    const Field& pk = accounts.field("PK");
    Cursor account(accounts, "PK");
    account.showDeleted();
    const std::int64_t last = account.last() ? account.integer(pk) : 0;
    if (last < LastKey) return int(last) + 1;
    account.showDeleted(false);
    int free = 1;
    for (bool more = account.first(); more && account.integer(pk) <= free; more = account.next())
        free = int(account.integer(pk)) + 1;
    return free;
}

tables::RecordNumber appendAccount(Unit& unit, const Table& accounts, Record& account) {
    const Field& pk = accounts.field("PK");
    const std::int64_t last = unit.highest(accounts, pk, Unit::Deleted::Count);
    const std::int64_t free = last < LastKey ? last + 1 : unit.lowestFree(accounts, pk, LastKey);
    account.set(pk, free ? free : last + 1);  // which does not fit, and says so
    return unit.append(accounts, account);
}

std::optional<Record> appendAccount(const Table& accounts, Record& account) {
    const QString ACNO = account.text(accounts.field("ACNO"));
    std::optional<Record> other;
    tables::RecordNumber number = 0;
    Unit::run(accounts, [&](Unit& unit) {
        other = findAccount(accounts, ACNO);
        if (!other) number = appendAccount(unit, accounts, account);
    });
    if (!other) account = tables::appended(accounts, number, account);
    return other;
}

bool VALID_AC_PICTURE(const QString& lcACPicture, int lnACLength) {
    for (int position = 1; position <= lnACLength; ++position) {
        const QString character = lcACPicture.mid(position - 1, 1);  // none past the mask's end
        if (!character.isEmpty() && QString("9X-A").contains(character)) continue;
        // Behind its end nobody has entered a character: it is too short.
        const int end = int(lcACPicture.trimmed().size());
        const QString reason =
            position <= end ? "You entered " + character + " this character!"
                            : QString("The format has %1 characters, and the Account Length is %2.")
                                  .arg(end)
                                  .arg(lnACLength);
        asking().tell(
            "INVALID CHARACTER IN ACCOUNT FORMAT FIELD!",
            QString("An invalid character has been entered for the %1 character in the Account "
                    "Format field!\n\n"
                    "The only valid characters that you can enter are:  9,X,-, or A, and NO "
                    "spaces!\n\n")
                    .arg(position) +
                reason,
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
