#include "report_writer/report.h"

#include <QLocale>
#include <algorithm>

#include "core/amount_text.h"
#include "core/dates.h"

namespace report_writer {

QString PrintedCell::text() const {
    if (const auto* words = std::get_if<QString>(&value)) return *words;
    if (const auto* date = std::get_if<QDate>(&value)) return core::DTOSL(*date);
    QString digits = core::numberText(*figure());
    if (percent) digits += '%';
    if (digits.startsWith('-')) digits.replace(0, 1, '(').append(')');
    return digits;
}

int PrintedLine::indentOf(const PrintedCell& cell) const {
    return &cell == &cells.front() && cell.align == Align::Left ? indent : 0;
}

QStringList Report::headTexts() const {
    return title.isEmpty() ? headings : QStringList{title} + headings;
}

bool Report::followsFigures(int column) const {
    return column > 0 && hasFigures(columns[column - 1]) && !hasFigures(columns[column]);
}

bool Report::hasColumnHeads() const {
    return std::ranges::any_of(columns, [](const Column& column) {
        return !column.heading.isEmpty() || !column.over.isEmpty();
    });
}

std::vector<SharedHeading> Report::sharedHeadings() const {
    std::vector<SharedHeading> shared;
    for (int column = 0; column < int(columns.size()); ++column) {
        const QString& over = columns[column].over;
        if (over.isEmpty()) continue;
        if (column > 0 && columns[column - 1].over == over)
            ++shared.back().span;
        else
            shared.push_back({over, column, 1});
    }
    return shared;
}

QString timeText(const QDateTime& time) {
    return core::DTOSL(time.date()) + ' ' + QLocale::c().toString(time.time(), "h:mm AP");
}

std::pair<QStringView, QStringView> partsOfFigure(QStringView text) {
    if (text.endsWith(u')')) text.chop(1);
    qsizetype point = text.indexOf(u'.');
    if (point < 0) point = text.size() - (text.endsWith(u'%') ? 1 : 0);
    return {text.first(point), text.sliced(point)};
}

bool hasFigures(const Column& column) {
    return column.kind != Kind::Text && column.kind != Kind::Date;
}

const char* nameOf(Style style) {
    constexpr const char* Names[] = {"plain", "note",        "heading", "subheading", "subtotal",
                                     "total", "grand-total", "warning", "blank",      "write-in"};
    static_assert(std::size(Names) == std::size_t(Style::WriteIn) + 1);
    return Names[std::size_t(style)];
}

bool isHeading(Style style) { return style == Style::Heading || style == Style::Subheading; }

bool isTotal(Style style) {
    return style == Style::Subtotal || style == Style::Total || style == Style::GrandTotal;
}

}  // namespace report_writer
