#include "printing/rpt_print_to_file_options.h"

#include "core/asking.h"
#include "core/configuration/settings.h"
#include "platform/desktop.h"

namespace printing {

using namespace classes;

namespace {

FileOptions restored(FileOptions options) {
    restoreOptions(options);
    return options;
}

}  // namespace

RPT_PRINT_TO_FILE_OPTIONS::RPT_PRINT_TO_FILE_OPTIONS(const FileOptions& proposed, bool llPDFOnly,
                                                     bool llTextOnly)
    : FileOptionsScreen("RPT_PRINT_TO_FILE_OPTIONS", "Print to File / Email Options",
                        restored(proposed),
                        new a_commandbutton("cmdDataFolder", "Set to &data file's folder?")) {
    hasCloseBox = false;
    if (llPDFOnly) fixType("PDF");
    if (llTextOnly) {
        fixType("PLAIN");
        chkPTF->hide();
    }

    auto* cmdPTF = new a_commandbutton("cmdPTF", "&Print to File");
    auto* cmdEmail = new a_commandbutton("cmdEmail", "&Email");
    addButtons({cmdPTF, cmdEmail});
    connect(findChild<QPushButton*>("cmdDataFolder"), &QPushButton::clicked, this,
            &RPT_PRINT_TO_FILE_OPTIONS::setToDataFolder);
    connect(cmdPTF, &QPushButton::clicked, this, [this] { confirm(false); });
    connect(cmdEmail, &QPushButton::clicked, this, [this] { confirm(true); });
}

void RPT_PRINT_TO_FILE_OPTIONS::setToDataFolder() {
    if (core::asking().agree("SET SAVE IN FOLDER TO DEFAULT DATA FOLDER?",
                             "Set the Save In Folder to:  " + clientFolder() + " ?"))
        takeFolder(clientFolder());
}

bool RPT_PRINT_TO_FILE_OPTIONS::hasProgramForType() {
    using Office = platform::Desktop::Office;
    const bool isDocument = file.lcPTF_Type == "FDOC";
    if (!isDocument && file.lcPTF_Type != "XLS") return true;
    if (platform::desktop().isInstalled(isDocument ? Office::WordProcessor : Office::Spreadsheet))
        return true;
    core::asking().tell("INVALID FILE TYPE",
                        QString("Invalid file type selection! The required program, %1, was not "
                                "found on your machine.")
                            .arg(isDocument ? "Microsoft Word" : "Microsoft Excel"));
    cboPTFType->setFocus();
    return false;
}

void RPT_PRINT_TO_FILE_OPTIONS::confirm(bool llEmail) {
    if (!check_settings() || !hasProgramForType()) return;
    save(core::settings().gcSysFiles);
    file.llEmail = llEmail;
    llContinuePrinting = true;
    release();
}

}  // namespace printing
