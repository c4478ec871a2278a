// How a report fits the width of its paper. Columns get what their longest values need; when that is too
// much the growing ones wrap, then the type shrinks, and at last all texts wrap. Figures never do.
#pragma once

#include <vector>

#include "report_writer/report.h"
#include "report_writer/type.h"

namespace report_writer {

// From the left edge of the paper.
struct Extent {
    Twips left, right;
    Twips width() const { return right - left; }
};

struct Measures {
    Twips paperWidth, paperHeight;
    Twips sideMargin, topMargin, bottomMargin;
    Twips typeSize;            // of plain lines
    std::vector<Twips> edges;  // of the columns, from margin to margin
    // In ems, for each column: from the decimal point to the end of its figures, and its total rules.
    std::vector<double> fraction, rule;
    std::vector<double> lead;  // and before its texts, beyond the padding

    Twips ems(double count) const { return Twips(count * typeSize); }
    Twips padding() const;  // on each side of a text; closing parentheses hang in it
    Type typeOf(Style style) const { return lookOf(style).type(typeSize); }

    Extent body() const { return {sideMargin, paperWidth - sideMargin}; }
    Extent padded(Extent extent) const;
    Extent roomOf(int column, int span = 1) const;
    Extent roomOf(const PrintedLine& line, const PrintedCell& cell) const;
    Extent ruleOf(int column) const;
    QStringList rowsOf(const PrintedLine& line, const PrintedCell& cell) const;
    // How far before the end of its room a figure ends, its closing parenthesis aside.
    Twips shortfallOf(const PrintedLine& line, const PrintedCell& cell, const QString& text) const;
    Twips endOfFigure(const PrintedLine& line, const PrintedCell& cell, const QString& text) const;
};

Measures measuresOf(const Report& report, Twips smallerBy = 0);  // than its usual type

}  // namespace report_writer
