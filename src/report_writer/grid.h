// A report as a table of rows and columns, for the file types that have such tables of their own.
#pragma once

#include <functional>
#include <vector>

#include "report_writer/report.h"

namespace report_writer {

struct Slot {
    int column, span;
    const PrintedCell* cell;  // null: an empty one
};

// From the first column to the last, without gaps.
std::vector<Slot> slotsOf(const PrintedLine& line, const Report& report);

// The column heads as lines of the style Subheading: the shared headings if there are any, then the
// columns' own. None when the report has no column heads.
std::vector<PrintedLine> headLinesOf(const Report& report);

// For files without paper: each column is as wide as its cells want, heads included. `widthOf` measures
// one row of a cell's text; no cell gets more than `most`. A cell has the gaps between its columns too.
using WidthOf = std::function<int(const PrintedLine&, const PrintedCell&, const QString& row)>;
std::vector<int> naturalWidths(const Report& report, const WidthOf& widthOf, int most, int gap);
int widthOfSpan(const std::vector<int>& widths, int column, int span, int gap);

}  // namespace report_writer
