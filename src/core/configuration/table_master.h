// Tables that the program makes and repairs by itself. The shipped table TABLE_MASTER describes them: a
// row for each table, field and index.
#pragma once

#include <QString>
#include <optional>
#include <vector>

#include "tables/index/index_file.h"
#include "tables/layout.h"

namespace core {

struct TableDescription {
    std::vector<tables::Field> fields;
    std::vector<tables::TagSpec> tags;
};
// Of the table with this file name; its folder doesn't matter.
std::optional<TableDescription> describedTable(const QString& lcTTV);

enum class Validate { Check = 1, Repair = 2 };
// Check: does the table differ from its description? Repair: gives it the described fields and
// indexes, all at once, and answers false; values stay as far as their new field can hold them. Both
// make a table that is missing, and leave one alone that nobody has described.
bool VALIDATE_FS(const QString& lcTTV, Validate lnDoWhat = Validate::Check);

// --- No screen calls this one; it belongs to the system and stays.

// Gives the table the described indexes. One that somebody else has open stays as it is.
void VALIDATE_IK(const QString& lcTTV, bool llForceRebuild = false);

}  // namespace core
