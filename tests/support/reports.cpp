#include "support/reports.h"

#include <QTest>
#include <QTimer>

#include "printing/preview.h"
#include "printing/rpt_print_to_file_options.h"
#include "report_writer/report_file.h"

namespace {

void leavePdf(const report_writer::Pages& pages, std::size_t number) {
    const QString folder = qEnvironmentVariable("ZRV_SHOTS");
    if (folder.isEmpty()) return;
    const char* test = testing::UnitTest::GetInstance()->current_test_info()->name();
    report_writer::ReportFile file(
        QString("%1/%2-%3.pdf").arg(folder, QString(test).replace('/', '-')).arg(number),
        report_writer::FileType::Pdf);
    file.add(pages);
    file.finish();
}

}  // namespace

ReportLines linesOf(const report_writer::Pages& pages) {
    const report_writer::Report& report = pages.report();
    ReportLines lines{report.title.toStdString()};
    for (const QString& heading : report.headings)
        lines.push_back(heading.toStdString());
    for (const report_writer::PrintedLine& line : report.lines) {
        QStringList cells;
        for (const report_writer::PrintedCell& cell : line.cells)
            cells += cell.text();
        lines.push_back(cells.join(" | ").toStdString());
    }
    return lines;
}

printing::Printers::Result NotedPrinters::print(const printing::PrintJob& job, bool withDialog) {
    jobs.push_back({job, current(), withDialog, linesOf(job.pages)});
    leavePdf(job.pages, jobs.size());
    return result;
}

ReportLines WithReports::printed(classes::a_form& screen, const std::function<void()>& steps) {
    const std::size_t before = printers.jobs.size();
    in(screen, [&] {
        if (steps) steps();
        press("cmdPrint");
    });
    ReportLines lines;
    for (const NotedPrinters::Noted& part : std::span(printers.jobs).subspan(before))
        lines.insert(lines.end(), part.lines.begin(), part.lines.end());
    return lines;
}

QString WithReports::written(classes::a_form& screen, const std::function<void()>& steps,
                             const QString& type) {
    const auto path = std::make_shared<QString>();  // the options may never be asked for
    in(screen, [&] {
        if (steps) steps();
        if (!control<QCheckBox>("chkToFile")->isChecked()) press("chkToFile");
        then([=, this](classes::a_form& options) {
            pick("cboPTFType", control<QComboBox>("cboPTFType")->findData(type));
            press("cmdPTF");
            *path = dynamic_cast<printing::RPT_PRINT_TO_FILE_OPTIONS&>(options).file.lcFile;
            options.release();
        });
        // Without the mouse: Qt loses the memory of a click when the run throws.
        control("cmdPrint")->setFocus();
        control<QAbstractButton>("cmdPrint")->click();
    });
    return *path;
}

void WithReports::thenInPreview(const std::function<void(printing::Preview&)>& steps) {
    auto* timer = new QTimer(desk);
    QObject::connect(timer, &QTimer::timeout, desk, [=] {
        auto* preview = qobject_cast<printing::Preview*>(QApplication::activeModalWidget());
        if (!preview) return;
        timer->stop();
        steps(*preview);
        preview->reject();
    });
    timer->start();
}

void WithReports::pick(const char* list, int row) {
    auto* rows = control<QComboBox>(list);
    for (int steps = row - rows->currentIndex(); steps != 0; steps += steps > 0 ? -1 : 1)
        QTest::keyClick(rows, steps > 0 ? Qt::Key_Down : Qt::Key_Up);
}
