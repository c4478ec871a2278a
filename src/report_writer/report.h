// What a report says: the lines that a layout makes of its rows, in the order in which they are read,
// with every sum computed and every condition decided. Pages and all file types are made from it.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QStringList>
#include <variant>
#include <vector>

#include "report_writer/layout.h"

namespace report_writer {

struct PrintedCell {
    // A text is never empty, and has no control character but the line feed. A number has the decimals
    // with which it is shown.
    std::variant<QString, tables::Decimal, QDate> value;
    short column = 0;
    short span = 1;
    Align align = Align::Left;
    bool percent = false;

    const tables::Decimal* figure() const { return std::get_if<tables::Decimal>(&value); }
    QString text() const;  // "(1,234.50)", "12.5%", "12/31/2012"
};

struct PrintedLine {
    Style style = Style::Plain;
    std::vector<PrintedCell> cells;  // from the left; only those that show something
    int indent = 0;
    int under = -1;  // the line that is the innermost heading above it, whose own `under` leads on
    bool shaded = false;
    bool newPage = false;
    bool tied = false;  // to the line before: no page should end between them

    int indentOf(const PrintedCell& cell) const;  // one of its own
};

// Columns next to each other under one heading.
struct SharedHeading {
    QString text;
    int column, span;
};

struct Report {
    bool landscape = false, statement = false;
    QString name, title;
    QStringList headings;
    QString pageFoot;
    QDateTime made;
    int firstPage = 1;

    std::vector<Column> columns;
    std::vector<PrintedLine> lines;

    // A statement, or a report with a first number of its own, is bound with others, whose pages are not known
    // here: "Page 3", never "Page 1 of 2".
    bool isBound() const { return statement || firstPage != 1; }
    QStringList headTexts() const;  // the title, if it has one, and the headings
    // Figures end where their column does, so a column of texts behind them needs a gap of its own.
    bool followsFigures(int column) const;
    bool hasColumnHeads() const;
    std::vector<SharedHeading> sharedHeadings() const;
};

// The rows are read in their order, and not needed afterwards.
Report makeReport(const Layout& layout, const tables::RowList& rows, bool wholeUnits = false);

QString timeText(const QDateTime& time);  // "12/31/2012 2:30 PM"
// The sign and the digits before the decimal point; and the rest, without a closing parenthesis.
std::pair<QStringView, QStringView> partsOfFigure(QStringView text);
bool hasFigures(const Column& column);
const char* nameOf(Style style);  // "grand-total"
bool isHeading(Style style);
bool isTotal(Style style);

}  // namespace report_writer
