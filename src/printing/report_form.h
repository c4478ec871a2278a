// A report of one part that needs no screen and no question: the caller knows where it goes.
//
//     REPORT_FORM("SYSTEM_INFORMATION", facts, {}, "V", "System Information");
#pragma once

#include "printing/report_run.h"

namespace printing {

// "F", "P" and "V" by their first letter, "VN" and "VLN" without printing. An L asks for labels, which
// are layouts like all others. Nothing for any other code.
std::optional<Output> outputOf(const QString& lcOutputTo);

// `lcPVCaption` is the caption of the preview, or the path of the file. False: it has failed, which was
// told.
bool REPORT_FORM(const QString& lcFRX, const tables::RowList& rows,
                 const report_writer::Values& values, const QString& lcOutputTo,
                 const QString& lcPVCaption = {}, const QString& lcFType = "PDF",
                 bool llFOpen = false, bool llFAppend = false, bool llEmail = false,
                 bool llRoundCts = false);

// On the printer that the person chooses in the system's dialog, whatever the configuration says.
void printWithDialog(const QString& lcFRX, const tables::RowList& rows,
                     const report_writer::Values& values = {});

}  // namespace printing
