#include "clientfiles/listing/filelist_print.h"

#include "core/clock.h"
#include "core/dates.h"
#include "printing/file_options.h"

namespace clientfiles {

FILELIST_PRINT::FILELIST_PRINT(const tables::RowList& rows, const SortOrder& order,
                               const QString& caption)
    : ReportScreen("FILELIST_PRINT", caption, "_Zorvane_File_Listing"), rows_(rows), order_(order) {
    cmdChgPrinter->setToolTip("Change printers.");
    chkDetail = addBox("chkDetail", "Use the &DETAIL format.");
    fields->add(
        new classes::a_label("The detail report includes the following additional information.\n"
                             "      File Name\n"
                             "      Folder (the file is located in)\n"
                             "      Business Activity\n"
                             "      Notes"));
    setToFile(false);
}

void FILELIST_PRINT::gen_report(printing::ReportRun& run) {
    run.file.lcPTF_Folder = printing::clientFolder();
    run.values.set("lcRT_TITLE", "ZORVANE FILE LISTING");
    run.values.set("lcSortby", order_.lcSortby);
    run.values.set("lcDateTime", core::SayDate(core::today(), 4) + ' ' + core::SayTime(2));
    run.REPORT_FORM(chkDetail->isChecked() ? "Filelisting2" : "Filelisting", rows_);
}

}  // namespace clientfiles
