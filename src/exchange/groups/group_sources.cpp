#include "exchange/groups/group_sources.h"

#include "accounts/ready_made_sets.h"
#include "core/client/client_tables.h"
#include "tables/cursor.h"

namespace exchange {

std::vector<GroupSource> groupSetsOf(const QString& stem) {
    constexpr tables::OpenOptions OnlyRead = {.readOnly = true, .withIndex = false};
    const tables::Table COPRO = core::openMember(stem, core::Member::COPRO, OnlyRead);
    const tables::Table LUPS = core::openMember(stem, core::Member::LUPS, OnlyRead);
    const tables::Field &FTYPE = LUPS.field("FTYPE"), &CODE = LUPS.field("CODE");
    const tables::Field* SCODE = LUPS.findField("SCODE");
    tables::Cursor company(COPRO);
    company.first();

    std::vector<GroupSource> sets;
    for (int set = 1; set <= accounts::GroupSets; ++set) {
        const QString group = accounts::groupOf(set), subGroup = accounts::subGroupOf(set);
        const tables::Field* prompt = COPRO.findField(accounts::groupOf(set) + "PROMPT");
        GroupSource source{prompt ? company.text(*prompt) : QString("Group %1").arg(set), {}};
        for (tables::Cursor row(LUPS); row.next();)
            if (const QString type = row.text(FTYPE).trimmed(); type == group || type == subGroup)
                source.codes.push_back({row.text(CODE), SCODE ? row.text(*SCODE) : QString()});
        sets.push_back(std::move(source));
    }
    return sets;
}

std::vector<GroupSource> readyMadeGroupSets() {
    std::vector<GroupSource> sets;
    for (const accounts::ReadyMadeSet& set : accounts::readyMadeSets())
        sets.push_back({set.caption(), accounts::readyMadeCodes(set.NUM)});
    return sets;
}

tables::RowList listedCodes(const std::vector<accounts::GroupCode>& codes) {
    tables::RowList rows("CODE C(25), SCODE C(25), COA_CT N(1), SUB_CT N(1)");
    for (const accounts::GroupCode& code : codes)
        rows.add(code.CODE, code.SCODE, 0, 0);
    return rows.sort("CODE, SCODE");
}

}  // namespace exchange
