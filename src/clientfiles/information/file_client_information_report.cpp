#include "clientfiles/information/file_client_information_report.h"

#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "tables/query.h"

namespace clientfiles {

FILE_CLIENT_INFORMATION_REPORT::FILE_CLIENT_INFORMATION_REPORT(const QString& caption)
    : ReportScreen("FILE_CLIENT_INFORMATION_REPORT", caption, "_Client_Information") {
    addMemo();
    addLandscape();
}

void FILE_CLIENT_INFORMATION_REPORT::gen_report(printing::ReportRun& run) {
    const tables::Table COPRO =
        openMember(core::selectedClient().gcFileSelected, core::Member::COPRO, {.readOnly = true});
    std::vector<tables::Selected> all;
    for (const tables::Field& field : COPRO.layout().fields())
        all.emplace_back(field.name);
    setHeadings(run, "CLIENT INFORMATION REPORT");
    run.REPORT_FORM(chkLandscape->isChecked() ? "file_client_info_landscape" : "file_client_info",
                    tables::select(COPRO, all));
}

}  // namespace clientfiles
