#include "exchange/chart/registered_codes.h"

#include <set>

#include "accounts/behind_account.h"
#include "accounts/group_codes.h"
#include "exchange/chart/working_chart.h"
#include "tables/cursor.h"

namespace exchange {

using tables::Record;

std::deque<Record> withCodesOf(const std::vector<Record*>& chart, const tables::Table& LUPS) {
    const tables::Field &FTYPE = LUPS.field("FTYPE"), &CODE = LUPS.field("CODE"),
                        &SCODE = LUPS.field("SCODE");
    std::set<QStringList> known;
    for (tables::Cursor row(LUPS); row.next();)
        known.insert({row.text(FTYPE), row.text(CODE).trimmed(), row.text(SCODE).trimmed()});

    std::deque<Record> missing;
    const auto keep = [&](const QString& type, const QString& code, const QString& subCode) {
        if (!known.insert({type, code, subCode}).second) return;
        Record& row = missing.emplace_back(LUPS.newRecord());
        row.set(FTYPE, type);
        row.set(CODE, code);
        row.set(SCODE, subCode);
    };
    for (const Record* account : chart) {
        for (int set = 1; set <= accounts::GroupSets; ++set) {
            const QString code = accounts::textOf(*account, accounts::groupOf(set)).trimmed();
            if (code.isEmpty()) continue;
            keep(accounts::groupOf(set), code, {});
            const QString subCode = accounts::textOf(*account, accounts::subGroupOf(set)).trimmed();
            if (!subCode.isEmpty()) keep(accounts::subGroupOf(set), code, subCode);
        }
    }
    if (missing.empty()) return {};
    std::deque<Record> all = recordsOf(LUPS);
    all.insert(all.end(), missing.begin(), missing.end());
    return all;
}

}  // namespace exchange
