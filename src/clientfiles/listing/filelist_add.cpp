#include "clientfiles/listing/filelist_add.h"

#include <QFileInfo>

#include "clientfiles/listing/file_list_messages.h"
#include "core/asking.h"
#include "core/configuration/settings.h"

namespace clientfiles {

using core::asking;

FILELIST_ADD::FILELIST_ADD(const FileListTable& list)
    : FileOrFolderDialog(
          "FILELIST_ADD", "Add a File or all files in a Folder",
          "This option allows you to add a FILE or all files in a FOLDER to the file listing.",
          {{"Add an individual file to the file listing.", "Add this File to the File Listing:"},
           {"Add ALL files in a FOLDER to the file listing.",
            "Add ALL Files in this Folder to the File Listing:"},
           {"Add ALL files in a FOLDER as well as files in SUB-FOLDERS of the folder selected.",
            "Add ALL files in this FOLDER as well as files in SUB-FOLDERS of this folder:"}}),
      list_(list) {
    optionChanged();
}

void FILELIST_ADD::optionChanged() {
    setChosen({});
    cmdChoose->setToolTip(lnOption == File ? "Select file to add." : "Select folder.");
}

void FILELIST_ADD::choose() {
    if (lnOption == File) return chooseFile();
    const QString folder = askForFolder("Select Folder to Add");
    if (folder.isEmpty()) return;
    const QString question = "OK to add data files from the " + folder + " folder";
    if (lnOption == Folder)
        confirmFolder("ADD FILES FROM FOLDER?",
                      question + "?\n\nThere are " + countText(list_.HOWMANY_UM(folder)) +
                          " unique files found in this folder that will be added to the file "
                          "listing!");
    else
        confirmFolder("ADD FILES FROM FOLDER AND SUBFOLDERS?",
                      question + " AND all SUBFOLDERS in this FOLDER?");
}

void FILELIST_ADD::chooseFile() {
    const QString data = core::settings().gcDataDir;
    const QString file = asking().chooseFile({.title = "Select File to Add",
                                              .prompt = "Select File",
                                              .button = "Add",
                                              .filters = {{"Zorvane Data Files (*.B1)", "*.B1"}},
                                              .folder = QFileInfo::exists(data) ? data : ""});
    if (file.isEmpty()) return;
    setChosen({});
    if (!file.endsWith(".B1", Qt::CaseInsensitive))
        asking().tell("ZORVANE DATA FILE NOT SELECTED!",
                      "The file you selected is NOT a Zorvane data file!  It can not be added to "
                      "the file listing.");
    else if (list_.IN_FILELIST(file))
        asking().tell("FILE ALREADY IN FILE LISTING!",
                      "The file you selected " + file +
                          " is already IN the file listing; therefore, it can NOT be added to the "
                          "listing!");
    else
        setChosen(file), cmdOK->setFocus();
}

void FILELIST_ADD::tellNothingChosen() {
    if (lnOption == File)
        asking().tell("NO FILE SELECTED!",
                      "You did not select a file to add.  Use the elipses button on the right side "
                      "of the text box to select a file to add.");
    else
        asking().tell("NO FOLDER SELECTED!",
                      "You did not select a folder to add.  Use the FOLDER button on the right "
                      "side of the text box to select a folder.");
}

}  // namespace clientfiles
