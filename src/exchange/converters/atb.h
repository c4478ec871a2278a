// The converters of ATB's chart tables, from its versions for Windows and for DOS. They throw Unreadable
// and ImportStopped.
#pragma once

#include <functional>

#include "exchange/import/conversion.h"
#include "exchange/import/import_choices.h"

namespace exchange {

constexpr int AtbGroups = 17;

// Which of ATB's four balances goes into each book, and which of its groups into each set of codes.
struct AtbMapping {
    enum Source { EndingBalance = 1, FederalBook, StateBook, OtherBook };

    core::Numbered<int, 3> lnBK_ATB2ZRV = {{1, 2, 3}};
    core::Numbered<int, 10> lnG_ATB2ZRV = {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}};
    core::Numbered<bool, 3> llWPREF = {};
    core::Numbered<bool, AtbGroups> llG = {};  // some account of the file has a code in that group
};
using MapAtb = std::function<bool(AtbMapping&)>;  // false: the person has cancelled

Conversion import_atb(const ImportChoices& choices, const MapAtb& map);
Conversion import_atb_dos(const QString& file);  // any file of the ATB client

}  // namespace exchange
