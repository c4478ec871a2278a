#include "report_writer/grid.h"

#include <algorithm>
#include <map>
#include <numeric>

namespace report_writer {

std::vector<Slot> slotsOf(const PrintedLine& line, const Report& report) {
    std::vector<Slot> all;
    all.reserve(report.columns.size());
    auto cell = line.cells.begin();
    for (int column = 0; column < int(report.columns.size()); column += all.back().span) {
        if (cell != line.cells.end() && cell->column == column) {
            all.push_back({column, cell->span, &*cell});
            ++cell;
        } else {
            all.push_back({column, 1, nullptr});
        }
    }
    return all;
}

std::vector<PrintedLine> headLinesOf(const Report& report) {
    if (!report.hasColumnHeads()) return {};
    PrintedLine shared{Style::Subheading, {}}, own = shared;
    for (const SharedHeading& heading : report.sharedHeadings())
        shared.cells.push_back(
            {heading.text, short(heading.column), short(heading.span), Align::Center});
    for (short place = 0; place < short(report.columns.size()); ++place) {
        const Column& column = report.columns[place];
        if (!column.heading.isEmpty())
            own.cells.push_back(
                {column.heading, place, 1, hasFigures(column) ? Align::Right : Align::Left});
    }
    if (shared.cells.empty()) return {own};
    return {shared, own};
}

std::vector<int> naturalWidths(const Report& report, const WidthOf& widthOf, int most, int gap) {
    std::map<std::pair<int, int>, int> needs;  // by span and column: single columns come first
    const auto note = [&](const PrintedLine& line) {
        for (const PrintedCell& cell : line.cells) {
            int& need = needs[{cell.span, cell.column}];
            for (const QString& row : cell.text().split('\n'))
                need = std::max(need, std::min(widthOf(line, cell, row), most));
        }
    };
    std::ranges::for_each(headLinesOf(report), note);
    std::ranges::for_each(report.lines, note);

    std::vector<int> widths(report.columns.size(), 1);
    for (const auto& [place, need] : needs) {
        const auto [span, column] = place;
        int widened = column + span - 1;
        for (int other = column; other < column + span; ++other)
            if (report.columns[other].grows) widened = other;
        widths[widened] += std::max(0, need - widthOfSpan(widths, column, span, gap));
    }
    return widths;
}

int widthOfSpan(const std::vector<int>& widths, int column, int span, int gap) {
    const auto first = widths.begin() + column;
    return std::accumulate(first, first + span, (span - 1) * gap);
}

}  // namespace report_writer
