#include "printing/screens.h"

#include "classes/screens.h"
#include "printing/blank_form_report_specification.h"
#include "printing/gen_report_ptf.h"
#include "printing/rpt_email_reports.h"
#include "printing/rpt_print_to_file_options.h"

namespace printing {

void nameScreens() {
    using classes::nameScreen;
    nameScreen("blank_form_report_specification", [](const QStringList& arguments) {
        return std::make_unique<blank_form_report_specification>(arguments.value(0),
                                                                 arguments.value(1) == "true");
    });
    nameScreen("RPT_PRINT_TO_FILE_OPTIONS", [](const QStringList& arguments) {
        return std::make_unique<RPT_PRINT_TO_FILE_OPTIONS>(
            proposedFile({}), arguments.value(0) == "true", arguments.value(1) == "true");
    });
    nameScreen("RPT_EMAIL_REPORTS", [](const QStringList& attachments) {
        return std::make_unique<RPT_EMAIL_REPORTS>(attachments);
    });
    nameScreen("GEN_REPORT_PTF", [](const QStringList&) {
        return std::make_unique<GEN_REPORT_PTF>(proposedFile({}));
    });
}

}  // namespace printing
