// Walks over the rows, group by group, and notes the lines that the layout asks for.
#include <algorithm>
#include <utility>

#include "core/clock.h"
#include "report_writer/printed_value.h"
#include "report_writer/progress.h"
#include "report_writer/report.h"
#include "report_writer/scopes.h"

namespace report_writer {

namespace {

using tables::RowList;

Report withoutLines(const Layout& layout) {
    Report report;
    report.landscape = layout.landscape;
    report.statement = layout.statement;
    report.title = printable(layout.title);
    report.name = layout.name.isEmpty() ? report.title : printable(layout.name);
    for (const QString& heading : layout.headings)
        if (const QString shown = printable(heading); !shown.isEmpty()) report.headings << shown;
    report.pageFoot = printable(layout.pageFoot);
    report.made = core::now();
    report.firstPage = layout.firstPage;
    report.columns = layout.columns;
    for (Column& column : report.columns) {
        column.heading = printable(column.heading);
        column.over = printable(column.over);
    }
    return report;
}

QByteArrayList namesIn(const QByteArray& list) {
    QByteArrayList names;
    for (const QByteArray& name : list.split(','))
        if (!name.trimmed().isEmpty()) names << name.trimmed();
    return names;
}

bool staysWithLineBefore(Style style) {
    return isTotal(style) || style == Style::Note || style == Style::Warning ||
           style == Style::WriteIn;
}

tables::Value valueIn(const Column& column, const Row& row) {
    return column.computed ? tables::valueOf(column.computed(row)) : row.value(column.name);
}

class Maker {
   public:
    Maker(const Layout& layout, const RowList& rows, bool wholeUnits)
        : layout_(layout),
          rowLines_(layout.lines.empty() ? Lines{wholeRow(layout.columns)} : layout.lines),
          wholeUnits_(wholeUnits || layout.wholeUnits),
          walk_(rows, layout.columns),
          report_(withoutLines(layout)) {
        for (const Group& group : layout.groups)
            keys_.push_back(namesIn(group.by));
    }

    Report make() && {
        const Stretch all(walk_, 0, walk_.rows.size(), nullptr);
        addHead(layout_.head, all, false);
        addInside(all, 0);
        addFoot(layout_.foot, all, 0);
        return std::move(report_);
    }

   private:
    void addInside(const Stretch& outer, std::size_t level) {
        if (level == layout_.groups.size()) return addRows(outer);
        for (std::size_t begin = outer.begin; begin < outer.end;) {
            std::size_t end = begin + 1;
            while (end < outer.end && areAlike(walk_.rows[begin], walk_.rows[end], level))
                ++end;
            addGroup(Stretch(walk_, begin, end, &outer), level);
            begin = end;
        }
    }

    bool areAlike(const Row& a, const Row& b, std::size_t level) const {
        const auto& key = layout_.groups[level].key;
        if (key && tables::compare(key(a), key(b)) != 0) return false;
        return std::ranges::all_of(keys_[level], [&](const QByteArray& column) {
            return tables::compare(a.value(column), b.value(column)) == 0;
        });
    }

    void addGroup(const Stretch& rows, std::size_t level) {
        const Group& group = layout_.groups[level];
        if (isAllHidden(rows) && !showsAmount(group.foot, rows)) return;
        // The head of a group goes along when the first group inside it begins a page.
        if (pageIsBegun_ && std::any_of(layout_.groups.begin() + level, layout_.groups.end(),
                                        [](const Group& inner) { return inner.newPage; })) {
            newPage_ = true;
            pageIsBegun_ = false;
        }
        const int outerHeading = heading_;
        const std::size_t firstLine = report_.lines.size();
        addHead(group.head, rows, true);
        addInside(rows, level + 1);
        addFoot(group.foot, rows, firstLine);
        heading_ = outerHeading;
        if (report_.lines.size() > firstLine) {
            pageIsBegun_ = true;
            holdsNext_ = false;
        }
    }

    bool isHidden(std::size_t row) const {
        return layout_.hidden && layout_.hidden(walk_.rows[row]);
    }

    bool isAllHidden(const Stretch& rows) const {
        for (std::size_t row = rows.begin; row < rows.end; ++row)
            if (!isHidden(row)) return false;
        return true;
    }

    bool showsAmount(const Lines& foot, const Stretch& rows) {
        walk_.place = rows.end - 1;
        const auto isAmount = [&](const PrintedCell& cell) {
            return layout_.columns[cell.column].holdsAmounts() && cell.figure() &&
                   cell.figure()->units() != 0;
        };
        return std::ranges::any_of(foot, [&](const Line& line) {
            const std::optional<PrintedLine> shown = printed(line, rows);
            return shown && std::ranges::any_of(shown->cells, isAmount);
        });
    }

    void addHead(const Lines& head, const Stretch& rows, bool isRepeated) {
        walk_.place = rows.begin;
        for (const Line& line : head) {
            if (!add(line, rows, false)) continue;
            if (isRepeated && isHeading(line.style)) heading_ = int(report_.lines.size()) - 1;
            if (isRepeated && line.style != Style::Blank) holdsNext_ = true;
        }
    }

    void addRows(const Stretch& rows) {
        if (!layout_.groups.empty() && layout_.groups.back().together)
            return addItem(rows, rows.begin, rows.end);
        for (std::size_t row = rows.begin; row < rows.end; ++row)
            addItem(rows, row, row + 1);
    }

    void addItem(const Stretch& rows, std::size_t begin, std::size_t end) {
        bool isBegun = false;
        for (walk_.place = begin; walk_.place < end; ++walk_.place) {
            if (isHidden(walk_.place)) continue;
            Progress::note();
            for (const Line& line : rowLines_) {
                if (!add(line, rows, isBegun)) continue;
                isBegun = true;
                report_.lines.back().shaded =
                    layout_.shaded && llShade &&
                    (line.style == Style::Plain || line.style == Style::Note ||
                     line.style == Style::WriteIn);
            }
        }
        if (isBegun) ShadeOnOff();
    }

    void ShadeOnOff() { llShade = !llShade; }

    // A foot stays with what its group has printed since `firstLine`.
    void addFoot(const Lines& foot, const Stretch& rows, std::size_t firstLine) {
        walk_.place = std::max<std::size_t>(rows.end, 1) - 1;
        for (const Line& line : foot)
            add(line, rows, report_.lines.size() > firstLine && !isHeading(line.style));
    }

    bool add(const Line& line, const Scope& scope, bool tied) {
        std::optional<PrintedLine> shown = printed(line, scope);
        if (!shown) return false;
        shown->under = heading_;
        if (line.style != Style::Blank) {
            shown->newPage = std::exchange(newPage_, false);
            shown->tied =
                !shown->newPage && (tied || holdsNext_ || staysWithLineBefore(line.style));
            holdsNext_ = isHeading(line.style);
        }
        if (shown->tied) tieBlankLinesBefore();
        if (isHeading(line.style)) llShade = layout_.llShade;
        report_.lines.push_back(std::move(*shown));
        return true;
    }

    void tieBlankLinesBefore() {
        for (auto line = report_.lines.rbegin();
             line != report_.lines.rend() && line->style == Style::Blank; ++line)
            line->tied = true;
    }

    std::optional<PrintedLine> printed(const Line& line, const Scope& scope) const {
        if (line.when && !line.when(scope)) return std::nullopt;
        PrintedLine shown{
            .style = line.style, .cells = cellsOf(line, scope), .indent = line.indent};
        if (shown.cells.empty() && line.style != Style::Blank && line.style != Style::WriteIn)
            return std::nullopt;
        return shown;
    }

    std::vector<PrintedCell> cellsOf(const Line& line, const Scope& scope) const {
        std::vector<PrintedCell> cells;
        cells.reserve(line.cells.size());
        for (const Cell& cell : line.cells) {
            const short column = columnOf(cell);
            const auto place = std::ranges::lower_bound(cells, column, {}, &PrintedCell::column);
            if (column < 0 || (place != cells.end() && place->column == column)) continue;
            if (auto shown = printed(cell, column, scope)) cells.insert(place, std::move(*shown));
        }
        short taken = short(layout_.columns.size());
        for (auto cell = cells.rbegin(); cell != cells.rend(); taken = cell++->column)
            cell->span = std::min(cell->span, short(taken - cell->column));
        return cells;
    }

    std::optional<PrintedCell> printed(const Cell& cell, short place, const Scope& scope) const {
        if (cell.when && !cell.when(scope)) return std::nullopt;
        const Column& column = layout_.columns[place];
        std::optional<PrintedCell> shown =
            printedValue(cell.content ? cell.content(scope) : valueIn(column, scope.row()),
                         cell.kind.value_or(column.kind), wholeUnits_);
        if (!shown) return std::nullopt;
        shown->column = place;
        // A figure that is to stand elsewhere than with the others is a text like any.
        if (shown->figure() && cell.align.value_or(Align::Right) != Align::Right)
            shown = PrintedCell{shown->text(), place};
        if (shown->figure()) {
            shown->align = Align::Right;
        } else {
            shown->span = short(std::clamp(cell.span, 1, int(layout_.columns.size())));
            shown->align = cell.align.value_or(hasFigures(column) && cell.span <= 1 ? Align::Right
                                                                                    : Align::Left);
        }
        return shown;
    }

    short columnOf(const Cell& cell) const {
        const auto [known, isNew] = columns_.try_emplace(&cell, short(-1));
        for (std::size_t place = 0; isNew && place < layout_.columns.size(); ++place)
            if (layout_.columns[place].name.compare(cell.column, Qt::CaseInsensitive) == 0)
                return known->second = short(place);
        return known->second;
    }

    const Layout& layout_;
    const Lines rowLines_;
    const bool wholeUnits_;
    std::vector<QByteArrayList> keys_;  // of each group
    mutable std::map<const Cell*, short> columns_;
    Walk walk_;
    Report report_;

    int heading_ = -1;
    bool holdsNext_ = false;    // the last line must not end a page
    bool pageIsBegun_ = false;  // a whole group has been printed since the last new page
    bool newPage_ = false;
    bool llShade = layout_.llShade;  // of the next row
};

}  // namespace

Report makeReport(const Layout& layout, const RowList& rows, bool wholeUnits) {
    return Maker(layout, rows, wholeUnits).make();
}

}  // namespace report_writer
