// For tests of layouts: rows written as text, and what a layout says about them. With ZRV_SHOTS set to
// a folder the pages are left there.
#pragma once

#include <gmock/gmock.h>

#include "layouts/layouts.h"
#include "support/reports.h"

// Cells stand between "|"; one that is empty or left out is missing. Dates are 2012-12-31, flags T or F.
inline tables::RowList rowsOf(const QByteArray& columns, const QStringList& lines) {
    tables::RowList rows(columns);
    for (const QString& line : lines) {
        tables::RowList::Row& row = rows.add();
        const QStringList cells = line.split('|');
        for (int place = 0; place < cells.size(); ++place) {
            const QString cell = cells[place].trimmed();
            const char type = rows.columns().at(place).type;
            if (cell.isEmpty()) continue;
            if (type == 'N')
                row.set(place, tables::Decimal::parse(QStringView(cell)).value());
            else if (type == 'D')
                row.set(place, QDate::fromString(cell, Qt::ISODate));
            else if (type == 'L')
                row.set(place, cell == "T");
            else
                row.set(place, cell);
        }
    }
    return rows;
}

struct PrintedLayout : testing::Test {
    PrintedLayout() {
        values.set("lcRT_TITLE", "TITLE OF THE REPORT");
        values.set("lcRT_COMPANY", "Sample Company, Inc. - Dec. 31, 2012");
        values.set("llShowOutofBal", true);
    }

    report_writer::Pages pagesOf(const QString& name, const tables::RowList& rows,
                                 bool wholeUnits = false) {
        const report_writer::Pages pages(layouts::layoutNamed(name, values).value(), rows,
                                         wholeUnits);
        printers.print({pages, name, {}}, false);
        return pages;
    }

    // Without title, headings and blank lines. In a line with amounts each column of amounts has its
    // place, so that a debit is told from a credit: "1000 | Cash | - | 5.00".
    ReportLines said(const QString& name, const tables::RowList& rows, bool wholeUnits = false) {
        const report_writer::Pages pages = pagesOf(name, rows, wholeUnits);
        ReportLines lines;
        for (const report_writer::PrintedLine& line : pages.report().lines)
            if (!line.cells.empty()) lines.push_back(textOf(line, pages.report()));
        return lines;
    }

    report_writer::Values values;
    NotedPrinters printers;

   private:
    static std::string textOf(const report_writer::PrintedLine& line,
                              const report_writer::Report& report) {
        QMap<int, QString> cells;
        if (std::ranges::any_of(line.cells, &report_writer::PrintedCell::figure))
            for (int column = 0; column < std::ssize(report.columns); ++column)
                if (report.columns[column].holdsAmounts()) cells[column] = "-";
        for (const report_writer::PrintedCell& cell : line.cells)
            cells[cell.column] = cell.text();
        return cells.values().join(" | ").toStdString();
    }
};
