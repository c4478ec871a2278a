// One run of a report, from the options of its file to the finished output.
//
//     ReportRun run(output, "_Journals_Listing");
//     run.setHeadings("JOURNALS LISTING");
//     run.REPORT_FORM("journals_listing", PRINREPORT);  // once for each part
//     run.finish();
#pragma once

#include <QString>
#include <functional>
#include <memory>

#include "printing/file_options.h"
#include "report_writer/layout.h"

namespace report_writer {
class Pages;
class ReportFile;
}  // namespace report_writer

namespace printing {

enum class Output {
    Printer,      // "P"
    Preview,      // "V"
    PreviewOnly,  // "VN": it cannot be printed from there
    File,         // "F"
};

class ReportRun {
   public:
    // The file is proposed under the selected client's name with this suffix, in his report folder.
    ReportRun(Output output, const QString& suffix);
    ~ReportRun();  // a file that was not finished leaves no trace

    const Output lcPrintPrev;
    // May be proposed otherwise until it is asked for. Where lcFile is set, nobody is asked.
    FileOptions file;
    report_writer::Values values;  // for the layouts
    QString lcPVCaption;           // of the preview; empty: the title
    bool withPrinterDialog;        // before each part that is printed; begins as glPFP
    // Before anything is asked, shown or written: the report's screen makes room then.
    std::function<void()> beforeOutput;

    // lcRT_TITLE, lcRT_COMPANY with the year end, and where there is one lcRT_BOOK and lcRT_MEMO.
    void setHeadings(const QString& title, const QString& book = {}, const QString& memo = {});
    void setYear(const QString& year);  // behind the company, in the place of the year end

    // For runs that ask before they build anything; the others ask with their first part that has rows.
    // False: the person has cancelled. Other outputs have nothing to ask.
    bool askForFile();
    bool wasCancelled() const { return wasCancelled_; }  // when the file was last asked for

    enum class Result {
        Done,
        NoData,     // no rows, or none that the layout shows; which was told
        Cancelled,  // the options of the file, or the printer's dialog; the next part asks again
        Failed,     // which was told; the run has ended, and further parts do nothing
    };
    // One part. `llRoundCts`: in whole units.
    Result REPORT_FORM(const QString& lcFRX, const tables::RowList& PRINREPORT,
                       bool llRoundCts = false);

    // Puts the file in its place, then opens and mails it as chosen. False: the run has failed.
    bool finish();

   private:
    Result print(const report_writer::Pages& pages);
    Result write(const report_writer::Pages& pages);
    bool tryToWrite(const std::function<void()>& step);

    std::unique_ptr<report_writer::ReportFile> written_;
    int parts_ = 0;
    bool wasCancelled_ = false, hasFailed_ = false;
};

// Opens a report's file, and then the e-mailer with it. Nothing happens when there is no such file.
void REPORT_PTF(const QString& lcPTF_File, bool llPTF_Open, bool llPTF_Email);

}  // namespace printing
