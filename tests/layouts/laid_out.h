// For tests of statements and comparisons: amounts as literals, and all lines of a report as they stand.
#pragma once

#include "printed_layout.h"

namespace layouts {

inline tables::Money operator""_usd(unsigned long long units) {
    return tables::Money::fromUnits(std::int64_t(units));
}
inline tables::Money operator""_usd(long double amount) {
    return tables::Money::fromCents(std::llround(amount * 100));
}

struct LaidOut : PrintedLayout {
    // What stands below the page head.
    ReportLines body(const QString& name, const tables::RowList& rows) {
        const report_writer::Pages pages = pagesOf(name, rows);
        const ReportLines lines = linesOf(pages);
        return {lines.end() - std::ssize(pages.report().lines), lines.end()};
    }
    QStringList columnHeads(const QString& name) const {
        const report_writer::Layout layout = layoutNamed(name, values).value();
        QStringList heads;
        for (const report_writer::Column& column : layout.columns)
            heads += column.heading;
        return heads;
    }
};

}  // namespace layouts
