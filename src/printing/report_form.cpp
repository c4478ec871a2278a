#include "printing/report_form.h"

namespace printing {

std::optional<Output> outputOf(const QString& lcOutputTo) {
    if (lcOutputTo.startsWith('F')) return Output::File;
    if (lcOutputTo.startsWith('P')) return Output::Printer;
    if (lcOutputTo == "VN" || lcOutputTo == "VLN") return Output::PreviewOnly;
    if (lcOutputTo.startsWith('V')) return Output::Preview;
    return {};
}

bool REPORT_FORM(const QString& lcFRX, const tables::RowList& rows,
                 const report_writer::Values& values, const QString& lcOutputTo,
                 const QString& lcPVCaption, const QString& lcFType, bool llFOpen, bool llFAppend,
                 bool llEmail, bool llRoundCts) {
    const std::optional<Output> output = outputOf(lcOutputTo);
    if (!output) return true;
    ReportRun run(*output, {});
    run.values = values;
    run.file.lcFilename = lcFRX;
    if (*output == Output::File) {
        run.file.lcFile = lcPVCaption;
        run.file.lcPTF_Type = lcFType;
        run.file.llPTF_Open_After_Printing = llFOpen;
        run.file.llAppendPDF = llFAppend;
        run.file.llEmail = llEmail;
    } else if (*output != Output::Printer) {
        run.lcPVCaption = lcPVCaption;
    }
    run.REPORT_FORM(lcFRX, rows, llRoundCts);
    return run.finish();
}

void printWithDialog(const QString& lcFRX, const tables::RowList& rows,
                     const report_writer::Values& values) {
    ReportRun run(Output::Printer, {});
    run.values = values;
    run.file.lcFilename = lcFRX;
    run.withPrinterDialog = true;
    run.REPORT_FORM(lcFRX, rows);
}

}  // namespace printing
