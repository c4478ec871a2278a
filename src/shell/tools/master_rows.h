// Writes down in a table master (core/configuration/table_master.h) how sample tables are made. Each of these
// needs the master alone, changes only the rows that no longer hold, and throws TableError.
#pragma once

#include <QString>

namespace shell {

void createMaster(const QString& master);
void completeMaster(const QString& master);  // with the fields that older ones lack

void CHECK_TABLE(const QString& master, const QString& lcTable);  // its own row, and its fields
void CHECK_INDEX(const QString& master, const QString& lcTable);  // its tags, where it has an index

}  // namespace shell
