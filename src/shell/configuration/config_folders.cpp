// The pages of the configuration on which folders are chosen.
#include <QDir>

#include "classes/controls/a_pathbox.h"
#include "classes/controls/paragraph.h"
#include "clientfiles/locate/housekeeping_locate_data_files.h"
#include "core/asking.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "shell/configuration/config.h"
#include "shell/configuration/config_page.h"

namespace shell {

using namespace classes;
using core::asking;

namespace {

enum UpdateOption { FromInternet = 1, SavedForOthers, FromNetwork };

// The tip of a path is the path; what the box is for stands before it.
a_pathbox* folderBox(const char* name, const QString& tip) {
    auto* box = withTip(tip, new a_pathbox(name));
    QObject::connect(box, &QLineEdit::textChanged, box,
                     [=] { box->setToolTip((tip + '\n' + box->text()).trimmed()); });
    return box;
}

a_commandbutton* dots(const char* name, const QString& tip, const std::function<void()>& press) {
    return withTip(tip, makeButton<a_dots_button>(name, "...", press));
}

}  // namespace

bool CONFIG::putFolder(a_pathbox& box, const QByteArray& field, const QString& folder) {
    const QString why = pending_.whyRefused(field, core::storedPath(folder));
    why.isEmpty() ? box.setText(folder) : asking().tell("UNABLE TO USE THIS FOLDER!", why);
    return why.isEmpty();
}

bool CONFIG::chooseFolder(a_pathbox& box, const FolderChoice& choice) {
    const bool isThere = !box.isEmpty() && QFileInfo(box.text()).isDir();
    const QString chosen =
        asking().chooseFolder({.title = choice.title,
                               .prompt = choice.prompt,
                               .folder = isThere ? box.text() : platform::startOfDataFolder(),
                               .typed = true});
    return !chosen.isEmpty() && putFolder(box, choice.field, chosen);
}

void CONFIG::fillDataFolderPage(QWidget* page) {
    ConfigPage lines(page);
    auto* txtDataDir = controls_.edits(
        "DATADIR",
        folderBox("txtDataDir", "Set the folder where your Zorvane data files are stored."));
    lines.say("When creating new data files, they will be created in the folder selected here.");
    lines.addFields()->add(
        "Default Data Folder",
        {txtDataDir, dots("cmdDataDir", "Change default data directory", [=, this] {
             chooseFolder(*txtDataDir,
                          {"DATADIR", "Default Data Folder", "Select Default Data Folder"});
         })});
    lines.say(
        "You can, if you wish, change the folder where data files are created.  You can also "
        "select data files that reside in other folders.");
    lines.add(new a_line);
    lines.say(
        "If you have already have data files, but do not know where they are stored, click the "
        "Where Are My Data Files below to find them.");
    lines.addButton("cmdLocate", "Where are my data files?",
                    [=, this] { locateDataFiles(*txtDataDir); });
}

void CONFIG::locateDataFiles(a_pathbox& txtDataDir) {
    if (!asking().agree(
            "LOCATE YOUR DATA FILES?",
            "If you are unsure where your data files are located, this option will find "
            "data files on your local drive or your network server.\n\nDO YOU WISH TO "
            "RUN THIS OPTION TO LOCATE YOUR DATA FILES?"))
        return;
    clientfiles::HOUSEKEEPING_LOCATE_DATA_FILES locate(txtDataDir.text());
    {
        const Hidden hidden(*this);
        tryTo([&] { locate.run(); });
    }
    if (!locate.lcNewFolder->isEmpty()) putFolder(txtDataDir, "DATADIR", *locate.lcNewFolder);
}

void CONFIG::fillArchivesPage(QWidget* page) {
    auto* chkAutoArc = controls_.edits(
        "AUTOARC", withTip("Turn on/off the automatic archiving of data files.",
                           new a_checkbox("chkAutoArc", "Automatically Archive Data Files")));
    auto* txtArcDir = controls_.edits(
        "ARCDIR", folderBox("txtArcDir", "Set the folder where automatic archives will be saved."));
    auto* txtBU_Dest = controls_.edits(
        "BU_DEST", folderBox("txtBU_Dest", "Set the folder where backups will be saved."));
    const auto chooseArchiveFolder = [=, this] {
        chooseFolder(*txtArcDir, {"ARCDIR", "Auto-Archive Folder", "Select Archive Folder"});
        if (!txtArcDir->isEmpty()) return;
        asking().tell(
            "NO ARCHIVE FOLDER SETUP",
            "Since you did not select an archive folder, auto-archive is being turned off.");
        chkAutoArc->setChecked(false);
    };
    chkAutoArc->changed = [=] {
        if (chkAutoArc->isChecked() && txtArcDir->isEmpty()) chooseArchiveFolder();
    };

    ConfigPage lines(page);
    lines.say(
        "If you enable the Archive option, whenever you close ZRV or select another file, an "
        "archive copy of the data file will be created.");
    lines.add(chkAutoArc);
    lines.addFields()->add(
        "Archive Folder",
        {txtArcDir, dots("cmdArcDir", "Change archive directory", chooseArchiveFolder)});
    lines.say(
        "Archived data files can be restored using the View Archives option in the File Menu.");
    lines.add(new a_line);
    lines.say(
        "The Backup folder is where backups made using the Backup / Restore option in the File "
        "Menu will be saved.");
    lines.addFields()->add(
        "Backup Folder",
        {txtBU_Dest, dots("cmdBU_Dest", "Change backup directory", [=, this] {
             chooseFolder(*txtBU_Dest, {"BU_DEST", "Backup Folder", "Select Backup Folder"});
         })});
}

void CONFIG::fillUpdatePage(QWidget* page) {
    opgDL_Option =
        new a_optiongroup("opgDL_Option", {"Update From the Internet",
                                           "Update From the Internet and Save on the Local Network",
                                           "Update From a File Saved on the Local Network"});
    opgDL_Option->setToolTip("Select an option for handling software updates.");
    const QString select = "Select this option to have Zorvane updates downloaded ";
    int option = 0;
    for (const char* how : {"from the web directly to your computer.",
                            "from the web directly to your computer and then saved to your local "
                            "network for other users to use.",
                            "to your computer from a file saved on your local network."}) {
        explainOption(*opgDL_Option, ++option, makeParagraph(select + how, ConfigPage::Width - 4));
    }
    txtDL_Source = folderBox("txtDL_Source",
                             "Choose the location on  your network where updates will be saved.");
    cmdDL_Source = dots("cmdDL_Source", "Select folder to save update file to.", [this] {
        chooseFolder(*txtDL_Source, {"DL_SOURCE", "Download Source", "Select Download Source"});
    });
    auto* cntDL_Source = new a_container("cntDL_Source");
    auto* fields = new Fields(cntDL_Source);
    fields->setContentsMargins({});
    fields->add("Network Update Folder",
                {controls_.edits("DL_SOURCE", txtDL_Source), cmdDL_Source});
    followers_.push_back(opgDL_Option->changed = [=, this] {
        cntDL_Source->setVisible(opgDL_Option->chosen() > FromInternet);
    });

    ConfigPage lines(page);
    lines.say(
        "Choose how to handle software updates.  The 'Update From the Internet' option is "
        "recommended unless you need to coordinate updates with other computers on your network.");
    lines.add(controls_.edits("DL_OPTION", opgDL_Option));
    lines.say(
        "If selecting update option 2 or 3, you will need to select a Network Update Folder where "
        "the downloaded update file will be located.");
    lines.add(cntDL_Source);
}

bool CONFIG::verify_page() {
    const int option = opgDL_Option->chosen();
    const QString folder = txtDL_Source->text().trimmed();
    if (option <= FromInternet || (!folder.isEmpty() && QFileInfo(folder).isDir())) return true;
    goTo(*cmdDL_Source);
    if (!folder.isEmpty())
        asking().tell(
            "UPDATE LOCATION NOT FOUND",
            "The Network Update Location does not exist or is not accessible.\n\nClick the "
            "'...' button and choose a different folder.");
    else
        asking().tell(
            "UPDATE LOCATION NOT SELECTED",
            option == SavedForOthers
                ? "Select a Network Update Location where the downloaded update file can be saved."
                : "Select a Network Update Location where the update file will be "
                  "found.\n\nClick the '...' button and choose a folder.");
    return false;
}

}  // namespace shell
