#include "classification/assign/account_filter.h"

#include "accounts/group_codes.h"
#include "accounts/listed_accounts.h"
#include "core/accounts.h"

namespace classification {

namespace {

// Whatever their letter case and the separators of the client's mask.
tables::Filter ofNumbers(const tables::Table& COA, AccountFilter::Operator comparison,
                         const QString& value) {
    using enum AccountFilter::Operator;
    const core::Mask mask = core::maskOf(COA);
    QString sought = comparison == Contains ? value : mask.bare(value);
    if (comparison == Contains)  // it may begin anywhere in the mask
        sought.removeIf([&](QChar c) { return mask.isSeparator(c); });
    return [=, ACNO = COA.field("ACNO"),
            sought = core::accountKey(sought)](const tables::Record& account) {
        const QString number = core::accountKey(mask.bare(account.text(ACNO)));
        return comparison == Greater    ? number > sought
               : comparison == Less     ? number < sought
               : comparison == Contains ? number.contains(sought)
                                        : number.startsWith(sought);
    };
}

}  // namespace

tables::Filter hasKeyword(const tables::Table& COA, const QString& keyword) {
    return tables::textContains(COA.field("ACNA"), keyword.trimmed(), Qt::CaseInsensitive);
}

tables::Filter AccountFilter::on(const tables::Table& COA, int set) const {
    const QByteArray names[] = {"ACNO", "ACNA", "ACTYPE", accounts::groupOf(set)};
    const tables::Field& compared = COA.field(names[int(field)]);
    const QString text = value.trimmed();
    if (field == Field::Number) return ofNumbers(COA, comparison, text);
    if (comparison == Operator::Greater) return tables::isGreater(compared, text);
    if (comparison == Operator::Less) return tables::isLess(compared, text);
    if (comparison == Operator::Contains) return tables::textContains(compared, text);
    return tables::textBegins(compared, text);
}

QStringList primaryGroups(const tables::Table& COA, int set) {
    const QByteArray G = accounts::groupOf(set);
    QStringList codes;
    for (const tables::RowList::Row& account : accounts::listAccounts(COA, {G}))
        codes += account.text(G).trimmed();
    codes.removeAll(QString());
    codes.removeDuplicates();
    return codes;
}

}  // namespace classification
