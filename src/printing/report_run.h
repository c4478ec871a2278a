// One run of a report, from the options of its file to the finished output.
//
//     ReportRun run(output, "_Journals_Listing");
//     run.setHeadings("JOURNALS LISTING");
//     run.REPORT_FORM("journals_listing", PRINREPORT);  // once for each part
//     run.finish();
#pragma once

#include <QString>

#include "report_writer/layout.h"

namespace printing {

enum class Output {
    Printer,      // "P"
    Preview,      // "V"
    PreviewOnly,  // "VN": it cannot be printed from there
    File,         // "F"
};

// What the person chooses for a report's file.
struct FileOptions {
    QString lcFilename;  // without folder and extension
    QString lcPTF_Type = "PDF";
    QString lcPTF_Folder;
    bool llPTF_Open_After_Printing = false;
    bool llAppendPDF = false;
    QString lcFile;  // the whole path
    bool llEmail = false;
};

class ReportRun {
   public:
    // The file is proposed under the selected client's name with this suffix, in his report folder.
    ReportRun(Output output, const QString& suffix);
    ~ReportRun();  // a file that was not finished leaves no trace

    const Output lcPrintPrev;
    FileOptions file;              // may be proposed otherwise until it is asked for
    report_writer::Values values;  // for the layouts

    // lcRT_TITLE, lcRT_COMPANY with the year end, and where there is one lcRT_BOOK and lcRT_MEMO.
    void setHeadings(const QString& title, const QString& book = {}, const QString& memo = {});

    // For runs that ask before they build anything; the others ask with their first part that has rows.
    // False: the person has cancelled. Other outputs have nothing to ask.
    bool askForFile();

    enum class Result {
        Done,
        NoData,     // which was told
        Cancelled,  // the options of the file, or the printer's dialog; the next part asks again
        Failed,     // which was told; the run has ended, and further parts do nothing
    };
    // One part. `llRoundCts`: in whole units.
    Result REPORT_FORM(const QString& lcFRX, const tables::RowList& PRINREPORT,
                       bool llRoundCts = false);

    // Puts the file in its place, then opens and mails it as chosen. False: the run has failed.
    bool finish();
};

}  // namespace printing
