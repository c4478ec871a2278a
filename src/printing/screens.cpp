#include "printing/screens.h"

#include "classes/screens.h"
#include "printing/blank_form_report_specification.h"
#include "printing/gen_report_ptf.h"
#include "printing/rpt_email_reports.h"
#include "printing/rpt_print_to_file_options.h"

namespace printing {

using classes::Arguments;

void nameScreens() {
    using classes::nameScreen;
    nameScreen("blank_form_report_specification", [](const Arguments& arguments) {
        return std::make_unique<blank_form_report_specification>(arguments.value(0),
                                                                 arguments.flag(1));
    });
    nameScreen("RPT_PRINT_TO_FILE_OPTIONS", [](const Arguments& arguments) {
        return std::make_unique<RPT_PRINT_TO_FILE_OPTIONS>(proposedFile({}), arguments.flag(0),
                                                           arguments.flag(1));
    });
    nameScreen("RPT_EMAIL_REPORTS", [](const Arguments& attachments) {
        return std::make_unique<RPT_EMAIL_REPORTS>(attachments);
    });
    nameScreen("GEN_REPORT_PTF",
               [](const Arguments&) { return std::make_unique<GEN_REPORT_PTF>(proposedFile({})); });
}

}  // namespace printing
