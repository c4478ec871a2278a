#include "lookups/account_range.h"

#include "tables/cursor.h"

namespace lookups {

std::optional<AccountRange::Ends> AccountRange::whole(const tables::Table& COA) {
    const core::Mask mask = core::maskOf(COA);
    tables::Cursor account(COA, mask.hasSeparators() ? "" : "ACNO");
    if (!account.first()) return {};
    Ends ends{account.record(), account.record()};
    if (!mask.hasSeparators()) {
        account.last();
        ends.second = account.record();
        return ends;
    }
    // The index has 1000-30 before 100020.
    const auto keyOf = [&, ACNO = COA.field("ACNO")](const tables::Record& record) {
        return core::accountKey(mask.bare(record.text(ACNO)));
    };
    QString least = keyOf(ends.first), most = least;
    while (account.next()) {
        const QString key = keyOf(account.record());
        if (key < least) least = key, ends.first = account.record();
        if (key >= most) most = key, ends.second = account.record();
    }
    return ends;
}

}  // namespace lookups
