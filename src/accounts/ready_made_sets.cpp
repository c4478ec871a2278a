#include "accounts/ready_made_sets.h"

#include "platform/folders.h"

namespace accounts {

std::vector<ReadyMadeSet> readyMadeSets() {
    const tables::Table GHEADER(platform::programFolder() + "HV_GROUPS_H.DBF", {.readOnly = true});
    std::vector<ReadyMadeSet> sets;
    for (tables::Cursor set(GHEADER, "NUM"); set.next();)
        sets.push_back({int(set.integer(GHEADER.field("NUM"))),
                        set.text(GHEADER.field("PROMPT")).trimmed(),
                        set.text(GHEADER.field("FORM")).trimmed()});
    return sets;
}

std::vector<GroupCode> readyMadeCodes(int NUM) {
    const tables::Table GDETAILS(platform::programFolder() + "HV_GROUPS_D.DBF", {.readOnly = true});
    std::vector<GroupCode> codes;
    for (tables::Cursor row(GDETAILS); row.next();)
        if (row.integer(GDETAILS.field("NUM")) == NUM)
            codes.push_back({row.text(GDETAILS.field("CODE")), row.text(GDETAILS.field("SCODE"))});
    return codes;
}

}  // namespace accounts
