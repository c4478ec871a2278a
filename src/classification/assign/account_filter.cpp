#include "classification/assign/account_filter.h"

#include "accounts/group_codes.h"

namespace classification {

tables::Filter hasKeyword(const tables::Table& COA, const QString& keyword) {
    return tables::textContains(COA.field("ACNA"), keyword.trimmed(), Qt::CaseInsensitive);
}

tables::Filter AccountFilter::on(const tables::Table& COA, int set) const {
    const QByteArray names[] = {"ACNO", "ACNA", "ACTYPE", accounts::groupOf(set)};
    const tables::Field& compared = COA.field(names[int(field)]);
    const QString text = value.trimmed();
    if (comparison == Operator::Greater) return tables::isGreater(compared, text);
    if (comparison == Operator::Less) return tables::isLess(compared, text);
    if (comparison == Operator::Contains) return tables::textContains(compared, text);
    return tables::textBegins(compared, text);
}

QStringList primaryGroups(const tables::Table& COA, int set) {
    const tables::Field& G = COA.field(accounts::groupOf(set));
    QStringList codes;
    for (tables::Cursor account(COA, "ACNO"); account.next();)
        if (!account.record().isBlank(G)) codes += account.text(G).trimmed();
    codes.removeDuplicates();
    return codes;
}

}  // namespace classification
