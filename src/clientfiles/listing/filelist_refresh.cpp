#include "clientfiles/listing/filelist_refresh.h"

#include <QDir>

#include "classes/fields.h"
#include "classes/look.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/stored_paths.h"
#include "platform/folders.h"

namespace clientfiles {

using namespace classes;
using core::settings;

namespace {

// Below its option, and as far in as that one's text.
void explain(a_optiongroup& options, int option, const QString& text) {
    auto* places = static_cast<QBoxLayout*>(options.layout());
    auto* label = new a_label(text);
    label->setContentsMargins(22, 0, 0, look::Gap);
    places->insertWidget(places->indexOf(options.option(option)) + 1, label);
}

QString startFolder() {
    QString folder = settings().gcDataDir;
    if (const core::SelectedClient& client = core::selectedClient(); client.glFileSelected) {
        const QString his = ListedFile::at(client.gcFileSelected).FOLDER;
        if (!his.startsWith(folder, Qt::CaseInsensitive)) folder = his;
    }
    return QFileInfo(folder).isDir() ? folder : platform::rootOf(QDir::currentPath());
}

}  // namespace

FILELIST_REFRESH::FILELIST_REFRESH()
    : ListDialog("FILELIST_REFRESH", "Refresh File Listing"),
      txtDataDir(new a_pathbox("txtDataDir", settings().gcDataDir)) {
    auto* opgOption = new a_optiongroup("opgOption", {"&Quick refresh!", "&Full Refresh"});
    explain(*opgOption, Quick,
            "Updates the information for those files currently in the file listing.  Quick refresh "
            "will not ADD or REMOVE any files.");
    explain(*opgOption, Full,
            "- Adds files that are found in the DEFAULT data folder but are not currently in the "
            "file listing.\n"
            "- Removes files that are NOT found in the DEFAULT data folder but are in the file "
            "listing.\n"
            "- Updates files that are in the file listing, but are in a folder other than the "
            "DEFAULT data folder.");
    lines->addWidget(opgOption);
    auto* cmdDataDir = new a_dots_button("cmdDataDir");
    cmdDataDir->setToolTip("Change default data folder.");
    auto* fields = new Fields;
    lines->addLayout(fields);
    fields->add("Default Data Folder", {txtDataDir, cmdDataDir});
    addButtons();

    opgOption->changed = [=, this] { lnOption = opgOption->chosen(); };
    connect(cmdDataDir, &QPushButton::clicked, this, &FILELIST_REFRESH::changeDataFolder);
}

void FILELIST_REFRESH::changeDataFolder() {
    const QString folder = core::asking().chooseFolder(
        {"Default Data Folder", "Select Default Data Folder", startFolder(), true});
    if (folder.isEmpty()) return;
    settings().gcDataDir = folder;
    txtDataDir->setText(folder);
    if (!core::putInConfiguration({{"DATADIR", core::storedPath(folder)}}))
        core::asking().tell("DATA FOLDER NOT SAVED!",
                            "The folder " + folder +
                                " could NOT be saved in the configuration.  It is the default data "
                                "folder only until you exit Zorvane.");
    if (!core::asking().agree("PERFORM FULL REFRESH?",
                              "Do you want to perform a FULL REFRESH to add all files in the new "
                              "DEFAULT DATA FOLDER?"))
        return cmdOK->setFocus();
    lnOption = Full;
    ok();
}

}  // namespace clientfiles
