#include "clientfiles/listing/filelist_remove.h"

#include "clientfiles/listing/file_list_messages.h"
#include "core/asking.h"

namespace clientfiles {

FILELIST_REMOVE::FILELIST_REMOVE(const FileListTable& list, const QString& highlighted)
    : FileOrFolderDialog("FILELIST_REMOVE", "Remove File or Remove ALL Files in a Folder",
                         "This option allows you to remove a FILE or remove all files in a FOLDER "
                         "from the file listing.",
                         {{"Remove the highlighted file from the file listing.",
                           "Remove this File from the File Listing:"},
                          {"Remove ALL files in a FOLDER from the file listing.",
                           "Remove ALL Files in this Folder from the File Listing:"}}),
      list_(list),
      highlighted_(highlighted) {
    optionChanged();
}

void FILELIST_REMOVE::optionChanged() {
    setChosen(lnOption == File ? highlighted_ : QString());
    cmdChoose->setVisible(lnOption == Folder);
}

void FILELIST_REMOVE::choose() {
    const QString folder = askForFolder("Select Folder to Remove");
    if (folder.isEmpty()) return;
    confirmFolder("REMOVE FILES IN FOLDER?",
                  "OK to REMOVE data files in the " + folder + " folder?\n\nThere are " +
                      countText(list_.countBelow(folder)) +
                      " files in the file listing that will be removed!");
}

void FILELIST_REMOVE::tellNothingChosen() {
    core::asking().tell("NO FOLDER SELECTED!",
                        "You did not select a folder.  Use the elipses button on the right side of "
                        "the text box to select a folder.");
}

}  // namespace clientfiles
