#include "clientfiles/new_client/file_new_zrv_workflow.h"

#include "classes/fields.h"
#include "classes/look.h"
#include "classes/messages/page_window.h"
#include "core/asking.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/memory_file.h"

namespace clientfiles {

using namespace classes;

namespace {

const char* const Steps[] = {
    "Setup Chart of Accounts  ( either import the chart of accounts or enter them manually )",
    "Enter Cash Transactions ( if you need to create a general ledger )",
    "Enter Adjusting Journal Entries",
    "Assign Group Codes",
    "Print Reports",
    "Reset for New Year"};

QString switchFile() { return core::settings().gcSysFiles + "NO_WORKFLOW.MEM"; }

void switchOff() {
    tables::MemoryFile file;
    file.set("llNoWorkFlow", true);
    file.write(switchFile());
}

void showDetails() {
    const QString page = platform::programFolder() + "ZRV_WORKFLOW.HTM";
    if (core::exists(page))
        openPage(page);
    else
        core::asking().tell("FILE NOT FOUND!",
                            "The New File Workflow details file ( ZRV_WORKFLOW.HTM ) was not be "
                            "found!  It may have been deleted!");
}

}  // namespace

bool FILE_NEW_ZRV_WORKFLOW::isWanted() { return !core::exists(switchFile()); }

FILE_NEW_ZRV_WORKFLOW::FILE_NEW_ZRV_WORKFLOW() : a_form("FILE_NEW_ZRV_WORKFLOW", "ZRV Workflow") {
    auto* heading = new a_label(
        "Congratulations - You've created your file.  What's next?  Here is a summary of the "
        "workflow steps in ZRV.");
    heading->setFont(look::bold(heading->font()));
    auto* steps = new Fields;
    steps->setContentsMargins(2 * look::Gap, look::Gap, 0, look::Gap);
    int number = 0;
    for (const char* step : Steps)
        steps->add(QString("%1.").arg(++number), new a_label(step));
    auto* cmdDetails =
        new a_hyperlink("cmdDetails", "Interested in more details on each of these steps?");
    auto* chkNoWorkFlow = new a_checkbox(
        "chkNoWorkFlow", "&Do not show this screen in the future when a new file is created?");
    cmdOK = new a_commandbutton("cmdOK", "&OK");

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(heading);
    lines->addLayout(steps);
    lines->addWidget(cmdDetails);
    lines->addWidget(new a_line);
    lines->addWidget(chkNoWorkFlow);
    lines->addLayout(new Buttons({cmdOK}));

    connect(cmdDetails, &QPushButton::clicked, this, [this] {
        showDetails();
        release();
    });
    connect(cmdOK, &QPushButton::clicked, this, [=, this] {
        if (chkNoWorkFlow->isChecked()) tryTo(switchOff);
        release();
    });
}

}  // namespace clientfiles
