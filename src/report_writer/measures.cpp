#include "report_writer/measures.h"

#include <QRegularExpression>
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>

#include "report_writer/progress.h"

namespace report_writer {

namespace {

// All widths here are in ems of the plain type, so that they hold for any size of it.
constexpr double Padding = 0.5, Indent = 1.2;
constexpr double Slack = 0.05;  // for rounding to twips
constexpr Twips SmallestGoodSize = 130, SizeStep = 10;

// The widths of the columns from the worst to the best; room is given in this order.
enum Comfort { Tight, Wrapping, Unwrapped, Even, Airy, Comforts };
using Needs = std::array<double, Comforts>;
using Widths = std::vector<double>;

double totalOf(const Widths& widths) { return std::accumulate(widths.begin(), widths.end(), 0.0); }

double widestOf(const QStringList& texts, const Look& look) {
    double widest = 0;
    for (const QString& text : texts)
        widest = std::max(widest, emsOf(text, look.bold) * look.size);
    return widest;
}

// The least width in which a column's heading has three lines at most, or those that it is written in.
double emsOfHeading(const QString& heading) {
    const qsizetype most = std::max<qsizetype>(heading.count('\n') + 1, 3);
    double ems = std::min(3.0, widestOf(heading.split('\n'), ColumnHeadLook));
    const auto fits = [&](QStringView row) {
        return emsOf(row, ColumnHeadLook.bold) * ColumnHeadLook.size <= ems;
    };
    while (wrapped(heading, fits).size() > most)
        ems += 0.25;
    return ems;
}

// What the texts and figures of a report need.
class Survey {
   public:
    explicit Survey(const Report& report)
        : fraction(report.columns.size()),
          lead(fraction),
          columns_(report.columns),
          whole_(fraction) {
        for (int column = 0; column < int(columns_.size()); ++column) {
            if (report.followsFigures(column)) lead[column] = 1;
            noteHeading(columns_[column].heading, column, 1);
        }
        for (const SharedHeading& shared : report.sharedHeadings())
            noteHeading(shared.text, shared.column, shared.span);
        for (const PrintedLine& line : report.lines) {
            Progress::note();
            for (const PrintedCell& cell : line.cells)
                note(line, cell);
        }
        for (int column = 0; column < int(columns_.size()); ++column)
            raise(column, 1, Tight, whole_[column] + fraction[column]);
    }

    // With their padding. No column is narrower than with less comfort.
    std::array<Widths, Comforts> widths() const {
        std::array<Widths, Comforts> all;
        Widths widths(columns_.size());
        for (int comfort = Tight; comfort < Comforts; ++comfort) {
            for (const auto& [place, needs] : needs_)
                widen(widths, place.column, place.span,
                      lead[place.column] + needs[comfort] + 2 * Padding + Slack);
            if (comfort == Even) makeAmountsEven(widths, 7);
            if (comfort == Airy) addAir(widths);
            all[comfort] = widths;
        }
        return all;
    }

    // A little longer than the figures, and alike in all columns of amounts.
    Widths rules() const {
        Widths rules(columns_.size());
        for (std::size_t column = 0; column < rules.size(); ++column)
            rules[column] = whole_[column] + fraction[column] + Padding;
        makeAmountsEven(rules, 6);
        return rules;
    }

    Widths fraction, lead;

   private:
    struct Place {
        int span, column;  // in this order: single columns are served first
        friend auto operator<=>(Place, Place) = default;
    };

    void raise(int column, int span, Comfort comfort, double need) {
        double& known = needs_[{span, column}][comfort];
        known = std::max(known, need);
    }

    void noteHeading(const QString& text, int column, int span) {
        static const QRegularExpression blank("\\s");
        raise(column, span, Tight, std::min(widestOf(text.split(blank), ColumnHeadLook), 8.0));
        raise(column, span, Wrapping, emsOfHeading(text));
        raise(column, span, Even, widestOf(text.split('\n'), ColumnHeadLook));
    }

    void note(const PrintedLine& line, const PrintedCell& cell) {
        const Look look = lookOf(line.style);
        const QString text = cell.text();
        if (cell.figure()) return noteFigure(text, cell.column, look);
        const double indent = line.indentOf(cell) * Indent;
        const double width = text.contains('\n') ? widestOf(text.split('\n'), look)
                                                 : emsOf(text, look.bold) * look.size;
        const bool wrapsGladly = cell.span > 1 || columns_[cell.column].grows;
        const double unbroken =
            text.contains(' ') ? 7 : 14;  // the longest account number is one word
        raise(cell.column, cell.span, Tight, indent + std::min(width, wrapsGladly ? 10 : unbroken));
        raise(cell.column, cell.span, Wrapping,
              indent + std::min(width, wrapsGladly ? 15.0 : 20.0));
        raise(cell.column, cell.span, Unwrapped, indent + width);
    }

    void noteFigure(const QString& text, int column, const Look& look) {
        const auto [digits, rest] = partsOfFigure(text);
        whole_[column] = std::max(whole_[column], emsOf(digits, look.bold) * look.size);
        fraction[column] = std::max(fraction[column], emsOf(rest, look.bold) * look.size);
    }

    // What several columns lack together goes to the one that grows, or else to all of them.
    void widen(Widths& widths, int column, int span, double need) const {
        const auto first = widths.begin() + column;
        const double lacking = need - std::accumulate(first, first + span, 0.0);
        if (lacking <= 0) return;
        for (int place = column; place < column + span; ++place)
            if (columns_[place].grows) {
                widths[place] += lacking;
                return;
            }
        std::for_each(first, first + span, [&](double& width) { width += lacking / span; });
    }

    void makeAmountsEven(Widths& widths, double least) const {
        double widest = least;
        for (std::size_t column = 0; column < widths.size(); ++column)
            if (columns_[column].holdsAmounts()) widest = std::max(widest, widths[column]);
        for (std::size_t column = 0; column < widths.size(); ++column)
            if (columns_[column].holdsAmounts()) widths[column] = widest;
    }

    void addAir(Widths& widths) const {
        for (std::size_t column = 0; column < widths.size(); ++column)
            widths[column] += columns_[column].holdsAmounts() ? 2.5 : 2;
    }

    const std::vector<Column>& columns_;
    Widths whole_;
    std::map<Place, Needs> needs_;
};

Twips sizeThatFits(Twips wanted, Twips room, const std::array<Widths, Comforts>& widths) {
    const auto largestFor = [&](Comfort comfort) {
        return Twips(room / totalOf(widths[comfort])) / SizeStep * SizeStep;
    };
    if (largestFor(Wrapping) >= SmallestGoodSize) return std::min(wanted, largestFor(Wrapping));
    return std::clamp(largestFor(Tight), SizeStep, SmallestGoodSize);
}

// The greatest comfort that there is room for, and as much of the next one as is left.
Widths widthsIn(double room, const std::array<Widths, Comforts>& byComfort,
                const std::vector<Column>& columns) {
    Widths widths(columns.size());
    for (const Widths& better : byComfort) {
        const double used = totalOf(widths), wanted = totalOf(better) - used;
        const double share = used + wanted <= room ? 1 : (room - used) / wanted;
        for (std::size_t column = 0; column < widths.size(); ++column)
            widths[column] += (better[column] - widths[column]) * share;
        if (share < 1) return widths;
    }
    const double left = room - totalOf(widths);
    const auto growing = std::ranges::count_if(columns, &Column::grows);
    for (std::size_t column = 0; column < widths.size(); ++column)
        if (columns[column].grows || growing == 0)
            widths[column] += left / double(growing ? growing : std::ssize(columns));
    return widths;
}

}  // namespace

Twips Measures::padding() const { return ems(Padding); }

Extent Measures::padded(Extent extent) const {
    return {extent.left + padding(), extent.right - padding()};
}

Extent Measures::roomOf(int column, int span) const {
    return padded({edges[column] + ems(lead[column]), edges[column + span]});
}

Extent Measures::roomOf(const PrintedLine& line, const PrintedCell& cell) const {
    Extent room = roomOf(cell.column, cell.span);
    room.left += ems(line.indentOf(cell) * Indent);
    return room;
}

Extent Measures::ruleOf(int column) const {
    const Extent room = roomOf(column);
    return {std::max(room.left, room.right - ems(rule[column])), room.right};
}

QStringList Measures::rowsOf(const PrintedLine& line, const PrintedCell& cell) const {
    if (cell.figure()) return {cell.text()};
    return typeOf(line.style).wrapped(cell.text(), roomOf(line, cell).width());
}

Twips Measures::shortfallOf(const PrintedLine& line, const PrintedCell& cell,
                            const QString& text) const {
    return Twips(std::lround(fraction[cell.column] * typeSize)) -
           typeOf(line.style).widthOf(partsOfFigure(text).second);
}

Twips Measures::endOfFigure(const PrintedLine& line, const PrintedCell& cell,
                            const QString& text) const {
    const Twips hanging = text.endsWith(')') ? typeOf(line.style).widthOf(u")") : 0;
    return roomOf(cell.column).right - shortfallOf(line, cell, text) + hanging;
}

Measures measuresOf(const Report& report, Twips smallerBy) {
    constexpr Twips Short = Inch * 17 / 2, Long = Inch * 11;
    Measures measures;
    measures.paperWidth = report.landscape ? Long : Short;
    measures.paperHeight = report.landscape ? Short : Long;
    measures.sideMargin = report.statement ? Inch : Inch * 3 / 5;
    measures.topMargin = report.statement ? Inch * 4 / 5 : Inch * 3 / 5;
    measures.bottomMargin = Inch / 2;
    measures.typeSize = (report.statement ? 200 : 180) - smallerBy;
    measures.edges = {measures.sideMargin};
    if (report.columns.empty()) return measures;

    const Survey survey(report);
    const std::array<Widths, Comforts> widths = survey.widths();
    const Twips room = measures.body().width();
    measures.typeSize = sizeThatFits(measures.typeSize, room, widths);
    measures.fraction = survey.fraction;
    measures.lead = survey.lead;
    measures.rule = survey.rules();
    double edge = 0;
    for (const double width : widthsIn(double(room) / measures.typeSize, widths, report.columns)) {
        edge += width;
        measures.edges.push_back(measures.sideMargin +
                                 Twips(std::lround(edge * measures.typeSize)));
    }
    return measures;
}

}  // namespace report_writer
