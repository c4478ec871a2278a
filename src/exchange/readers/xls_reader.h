// Workbooks of Excel 2.x to 2003, bare or in their container. A formula counts with its stored result;
// a date is the number of its day. All of this throws Unreadable.
#pragma once

#include <QByteArrayView>

#include "exchange/readers/sheet.h"

namespace exchange {

// The worksheet of this name, or the first one. Before Excel 5.0 a file is one sheet, which has no name.
Sheet readWorkbook(QByteArrayView bytes, const QString& sheetName = {});

}  // namespace exchange
