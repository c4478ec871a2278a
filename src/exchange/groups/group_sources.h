// Sets of group codes that can be imported: those of a client file, or the ready-made ones.
#pragma once

#include "accounts/group_codes.h"

namespace exchange {

struct GroupSource {
    QString caption;
    std::vector<accounts::GroupCode> codes;  // in their stored order
};

// Its ten sets. The file is only read, and may be of an older release. Throws TableError.
std::vector<GroupSource> groupSetsOf(const QString& stem);

std::vector<GroupSource> readyMadeGroupSets();  // throws TableError

// For the layout groups_listing, by code and sub-group code.
tables::RowList listedCodes(const std::vector<accounts::GroupCode>& codes);

}  // namespace exchange
