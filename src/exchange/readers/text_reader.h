// Text files of other programs. They are in code page 1252, unless they begin with a byte-order mark or
// are valid UTF-8 throughout. Lines end in CR LF, LF or CR; character 26 ends the file. Both throw
// Unreadable.
#pragma once

#include <QByteArrayView>

#include "exchange/readers/sheet.h"

namespace exchange {

// Each line as the only cell of its row.
Sheet readLines(QByteArrayView bytes);

// A value in double quotes may hold commas, doubled quotes and line breaks.
Sheet readCommaSeparated(QByteArrayView bytes);

}  // namespace exchange
