// Keys that count with letters, and fields written down as rows. No screen calls these; they belong to the
// system and stay.
#pragma once

#include <QString>
#include <optional>

#include "tables/cursor.h"

namespace core {

// The key after the highest one in the table: 00001, 00002, ... 00009, 0000A, ... 0000Z, 0000a, ...
// 0000z, 00010. A field of another width than 5 has keys of 6 characters. Throws Full after the last
// one.
QString GEN_PK(const tables::Table& table, QByteArrayView lcPK_Field);
// The character that follows this one in a key; "z" is the last.
char INCREMENT_PK(char lnChar);

// Writes a field into a table that describes a structure, a row for each field: FIELD_NAME, FIELD_TYPE,
// FIELD_LEN, FIELD_DEC. It begins with a row named FIELD1, which the first field takes over. Answers
// whether it is written.
bool AddField(tables::Cursor& structure, const QString& lcFieldName, const QString& lcFieldType,
              int lcFieldLen, std::optional<int> lnFieldDec = {});

}  // namespace core
