// A client with a chart, and the parts that the screens of the statements print for him.
#pragma once

#include "printing/preview.h"
#include "reports/chart.h"
#include "support/sizes.h"

using Parts = std::vector<ReportLines>;

struct AtStatements : WithChart {
    // Each without the three lines of its head.
    template <class Screen>
    Parts partsOf(const std::function<void()>& steps = {}) {
        Screen screen;
        const std::size_t before = printers.jobs.size();
        printed(screen, steps);
        Parts all;
        for (const NotedPrinters::Noted& part : std::span(printers.jobs).subspan(before))
            all.emplace_back(part.lines.begin() + 3, part.lines.end());
        return all;
    }
    ReportLines lastHead() const {
        const ReportLines& lines = printers.jobs.back().lines;
        return {lines.begin(), lines.begin() + 3};
    }
    // Notes the lines of the next preview.
    void thenPreviewed(ReportLines& lines) {
        thenInPreview([&](printing::Preview& preview) { lines = linesOf(preview.job.pages); });
    }

    void addClosingAccount(const QString& ACNO) {
        add(core::Member::ACCLOSE, "ACNO PCT", {ACNO + "| 100"});
    }
    bool isEnabled(const char* name) { return control(name)->isEnabled(); }
    bool isTicked(const char* name) { return control<QAbstractButton>(name)->isChecked(); }
    int numberIn(const char* spinner) { return control<QSpinBox>(spinner)->value(); }
    void spin(const char* spinner, int number) {
        control(spinner)->setFocus();
        control<QSpinBox>(spinner)->selectAll();
        type((QByteArray::number(number) + '\t').constData());
    }
};
