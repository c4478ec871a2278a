#include "printing/report_run.h"

#include "classes/messages/work_note.h"
#include "classes/own_window.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/documents.h"
#include "core/files.h"
#include "layouts/layouts.h"
#include "printing/preview.h"
#include "printing/rpt_email_reports.h"
#include "printing/rpt_print_to_file_options.h"
#include "report_writer/progress.h"
#include "report_writer/report_file.h"

namespace printing {

using namespace report_writer;
using Result = ReportRun::Result;

namespace {

const QString Finalizing = " FINALIZING PRINTING REPORT TO DISK ";

// Says which page is being written.
struct CountedNote {
    explicit CountedNote(const QString& text)
        : note(text), progress([this](int page, int pages) { note.goesOn(page, pages); }) {}
    classes::WorkNote note;
    const Progress progress;
};

bool showsAny(const Layout& layout, const tables::RowList& rows) {
    if (layout.statement) return true;  // a statement of cash flows says much without any item
    return layout.hidden ? !std::ranges::all_of(rows, layout.hidden) : !rows.isEmpty();
}

}  // namespace

ReportRun::ReportRun(Output output, const QString& suffix)
    : lcPrintPrev(output), file(proposedFile(suffix)), withPrinterDialog(core::settings().glPFP) {
    values.set("llShowOutofBal", true);
}

ReportRun::~ReportRun() = default;

void ReportRun::setHeadings(const QString& title, const QString& book, const QString& memo) {
    const auto after = [](const char* caption, const QString& text) {
        return text.trimmed().isEmpty() ? QString() : caption + text.trimmed();
    };
    values.set("lcRT_TITLE", title);
    setYear(core::SayDate(core::selectedClient().gdYr_End, 3));
    values.set("lcRT_BOOK", after("Book:  ", book));
    values.set("lcRT_MEMO", after("Memo:  ", memo));
}

void ReportRun::setYear(const QString& year) {
    values.set("lcRT_COMPANY", core::selectedClient().gcCompany.trimmed() + " - " + year.trimmed());
}

bool ReportRun::askForFile() {
    if (lcPrintPrev != Output::File || !file.lcFile.isEmpty()) return true;
    if (beforeOutput) beforeOutput();
    RPT_PRINT_TO_FILE_OPTIONS options(file);
    options.run();
    classes::abandonIfEnded();
    wasCancelled_ = !options.llContinuePrinting;
    if (!wasCancelled_) file = options.file;
    return !wasCancelled_;
}

Result ReportRun::REPORT_FORM(const QString& lcFRX, const tables::RowList& PRINREPORT,
                              bool llRoundCts) {
    if (hasFailed_) return Result::Failed;
    const std::optional<Layout> layout = layouts::layoutNamed(lcFRX, values);
    if (!layout) throw std::invalid_argument("There is no report layout " + lcFRX.toStdString());
    if (!showsAny(*layout, PRINREPORT)) {
        core::asking().tell("NO DATA TO PRINT!", "There is no data to print!");
        return Result::NoData;
    }
    if (!askForFile()) return Result::Cancelled;
    if (beforeOutput) beforeOutput();

    const bool isToFile = lcPrintPrev == Output::File;
    CountedNote working(isToFile ? Finalizing : " PRINTING " + values.text("lcRT_TITLE") + " ");
    const Pages pages(*layout, PRINREPORT, llRoundCts);
    ++parts_;
    return isToFile ? write(pages) : print(pages);
}

Result ReportRun::print(const Pages& pages) {
    const QString part = parts_ > 1 ? QString("_%1").arg(parts_) : QString();
    const PrintJob job{pages, lcPVCaption.isEmpty() ? values.text("lcRT_TITLE") : lcPVCaption,
                       file.lcPTF_Folder + file.lcFilename + part + ".pdf"};
    if (lcPrintPrev != Output::Printer) {
        Preview(job, lcPrintPrev == Output::Preview).run();
        return Result::Done;
    }
    const Printers::Result result = printers().print(job, withPrinterDialog);
    hasFailed_ = result == Printers::Result::Failed;
    if (result == Printers::Result::Cancelled) return Result::Cancelled;
    return hasFailed_ ? Result::Failed : Result::Done;
}

Result ReportRun::write(const Pages& pages) {
    const bool isWritten = tryToWrite([&] {
        const std::optional<FileType> type = fileTypeOf(file.lcPTF_Type);
        if (!type) throw NotWritten("There is no file type " + file.lcPTF_Type);
        if (!written_)
            written_ = std::make_unique<ReportFile>(file.lcFile, *type, file.llAppendPDF);
        written_->add(pages);
    });
    return isWritten ? Result::Done : Result::Failed;
}

bool ReportRun::tryToWrite(const std::function<void()>& step) {
    try {
        step();
    } catch (const NotWritten& error) {
        written_.reset();
        hasFailed_ = true;
        core::asking().clearNotice();
        tellNotWritten(file.lcFile, error.reason);
    }
    return !hasFailed_;
}

bool ReportRun::finish() {
    if (!written_) return !hasFailed_;
    const bool isWritten = tryToWrite([&] {
        CountedNote finishing(Finalizing);
        std::exchange(written_, nullptr)->finish();
    });
    if (isWritten) REPORT_PTF(file.lcFile, file.llPTF_Open_After_Printing, file.llEmail);
    return isWritten;
}

void REPORT_PTF(const QString& lcPTF_File, bool llPTF_Open, bool llPTF_Email) {
    if (!core::exists(lcPTF_File)) return;
    if (llPTF_Open) core::openDocument(lcPTF_File);
    if (llPTF_Email) RPT_EMAIL_REPORTS({lcPTF_File}).run();
}

}  // namespace printing
