// Tables as a whole: made, copied, packed, emptied, given other fields.
//
// Everything that rewrites a table opens it exclusively, writes the new one beside it and exchanges
// the two, with memo file and indexes.
#pragma once

#include <QString>
#include <functional>
#include <memory>
#include <vector>

#include "tables/cursor.h"
#include "tables/layout.h"
#include "tables/table.h"

namespace tables {

// An empty table with its memo file, its structural index when `tags` are given, and the index that
// the table rules name for it. An existing file is refused.
void createTable(const QString& path, const Layout& layout, const std::vector<TagSpec>& tags = {});

// Gives a table other fields. Values follow their field's name and are converted where type or width
// differ; one that has no room in the new field, or no meaning there, throws DoesNotFit before
// anything is changed, unless `cut` allows to shorten texts and to drop what has no meaning, or also
// numbers that have no room. Tags on fields that are gone go too; `tags`, when given, take the place of
// those in the structural index.
enum class Cut { Never, Texts, Numbers };
void changeFields(const QString& path, const std::vector<Field>& fields, Cut cut = Cut::Never,
                  const std::vector<TagSpec>* tags = nullptr);

void packTable(const QString& path);   // drops deleted records and unused memo blocks
void emptyTable(const QString& path);  // drops all records

// Builds the index that the table rules name, without a look at the old one. That one stays until the
// new one is whole.
void renewIndex(const QString& path);

// Both take the records of the cursor in its order, and fields by name. Texts that are too long for
// their new field are shortened, as other programs do it; numbers that have no room there throw
// DoesNotFit, and nothing has happened.
//
// Into a new table of any layout. With Cut::Never a text that is too long throws, too. `complete` fills
// in what the old records did not have.
void copyRecords(Cursor& from, const QString& path, const Layout& layout, Cut cut = Cut::Texts,
                 const std::function<void(Record&)>& complete = {});
// To an existing table, as one unit.
void appendRecords(Cursor& from, const Table& to);

}  // namespace tables
