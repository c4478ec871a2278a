// From the value of a field to what a cell shows.
#pragma once

#include <optional>

#include "report_writer/report.h"

namespace report_writer {

// Without blanks at its end, and without characters that no page or file can hold.
QString printable(const QString& text);

// Nothing when there is nothing to show. Column, span and alignment are left to the caller.
std::optional<PrintedCell> printedValue(const tables::Value& value, Kind kind, bool wholeUnits);

}  // namespace report_writer
