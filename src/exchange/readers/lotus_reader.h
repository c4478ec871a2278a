// Worksheets of Lotus 1-2-3, WK3 and WK4. A formula counts with its stored result.
#pragma once

#include <QByteArrayView>

#include "exchange/readers/sheet.h"

namespace exchange {

Sheet readLotus(QByteArrayView bytes);  // its first sheet; throws Unreadable

}  // namespace exchange
