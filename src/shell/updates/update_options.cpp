#include "shell/updates/update_options.h"

#include <QFileInfo>

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace shell {

using namespace classes;

namespace {

QString noPromptFile() { return core::settings().gcSysFiles + "NOUPDATE_APP.MEM"; }

struct UpdateProcedure {
    bool isConfigured = false;
    std::int64_t option = 1;
    QString folder = {};
};

UpdateProcedure configuredProcedure() {
    const tables::Table CONFIG = core::openConfiguration();
    const tables::Field *option = CONFIG.findField("DL_OPTION"),
                        *source = CONFIG.findField("DL_SOURCE");
    if (!option || !source) return {};
    const tables::Record record = core::configurationIn(CONFIG);
    return {true, record.integer(*option), core::pathFromStored(record.text(*source).trimmed())};
}

QString descriptionOf(const UpdateProcedure& procedure) {
    const QString needsInternet =
        "\n\nAn INTERNET CONNECTION is required for this procedure to function properly.";
    switch (procedure.option) {
        case 1:
            return "Updates will be downloaded from the the HALVIK website directly to your "
                   "computer and then installed." +
                   needsInternet;
        case 2:
            return "Updates will be downloaded and saved to the " + procedure.folder +
                   " folder.  They will then be copied to your computer and installed." +
                   needsInternet;
        case 3:
            return "Updates will be copied from the " + procedure.folder +
                   " folder (if found) to your computer and installed.";
        default:
            return {};
    }
}

bool hasItsFolder(const UpdateProcedure& procedure) {
    if (procedure.option <= 1 || QFileInfo(procedure.folder).isDir()) return true;
    core::asking().tell(
        "UPDATE DEFAULTS SHOULD BE REVIEWED!",
        procedure.folder.isEmpty()
            ? "An option in your Configuration file is not correct.  You should run the "
              "Configuration from the File menu and review the Update Defaults.  A folder was not "
              "selected to save update files to!"
            : "Update Defaults, selected in the Configuration Wizard, indicate that updates should "
              "be saved to the following folder before installing them on your computer; however, "
              "the folder does NOT exist or is not accessible!\n\nFolder selected to download "
              "updates to:  " +
                  procedure.folder +
                  "\n\nUpdates will not be downloaded until this is corrected.  You should run the "
                  "Configuration Wizard (See File Menu) and review the Update Defaults.");
    return false;
}

}  // namespace

bool isNotToPromptForUpdate() { return core::exists(noPromptFile()); }

UPDATE_APP::UPDATE_APP()
    : a_form("UPDATEUM", "Update Program"),
      chkNoPrompt(new a_checkbox("chkNoPrompt", "Do NOT prompt me to update in the future?")) {
    hasCloseBox = false;
    const UpdateProcedure procedure = configuredProcedure();
    auto* edtProcedure = makeLongDisplay("edtProcedure", descriptionOf(procedure));
    edtProcedure->setFixedHeight(fontMetrics().lineSpacing() * 7);
    auto* lblHint = new a_label(
        "(  To change the Update Procedure run the Configuration Wizard and select Update "
        "Defaults.  )",
        "lblHint");
    chkNoPrompt->setChecked(isNotToPromptForUpdate());
    chkNoPrompt->setFocusPolicy(Qt::ClickFocus);
    chkNoPrompt->changed = [this] { takeTick(); };

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new a_label("Update Procedure"));
    lines->addWidget(edtProcedure);
    lines->addWidget(lblHint);
    lines->addSpacing(fontMetrics().height() / 2);
    lines->addWidget(makeHeading("Click OK to update to the current version!"));
    lines->addWidget(chkNoPrompt);
    lines->addLayout(dialogButtons({makeButton("cmdOK", "&OK", [this] {
        llContinue = true;
        release();
    })}));
    if (!procedure.isConfigured) lblHint->hide();
    if (!hasItsFolder(procedure)) release();
}

void UPDATE_APP::takeTick() {
    if (!chkNoPrompt->isChecked() ||
        !core::asking().agree(
            "DO NOT PROMPT TO UPDATE?",
            "By checking this box, you will no longer be prompted to download updates; however, "
            "you will still be able to download updates manually by using the UPDATE button on the "
            "Main Menu tool bar or by selecting the UPDATE option in the Help Menu.\n\nCONFIRM:  "
            "Close this form without updating and do not prompt me for updates in the future?",
            core::Button::No)) {
        chkNoPrompt->setChecked(false);
        return tables::removeFile(tables::actualPath(noPromptFile()));
    }
    tables::MemoryFile variables;
    variables.set("llNoUpdate", true);
    variables.write(noPromptFile());
    release();
}

}  // namespace shell
