#include "clientfiles/listing/filelist_save_as.h"

#include "clientfiles/file_commands.h"
#include "core/asking.h"
#include "core/client/client_tables.h"

namespace clientfiles {

using core::asking;
using core::Button;

FILELIST_SAVE_AS::FILELIST_SAVE_AS(FileListTable& list, const ListedFile& file)
    : NewNameScreen("FILELIST_SAVE_AS", "Save File As (Duplicate)", file), list_(list) {
    addListedFile();
    addNewName("&Save File As:", 50);
    addNewFolder(file.FOLDER);
    addButtons();
}

bool FILELIST_SAVE_AS::ok() {
    if (!isValidDuplicate()) return false;
    const QString stem = target().stem(), profile = memberPath(stem, core::Member::COPRO);
    const auto replaced = clientThere(stem);
    if (replaced &&
        !asking().agree("OVERWRITE FILE?", alreadyThere() + "Do you want to OVERWRITE this file?",
                        Button::No))
        return false;
    if (!agreesToDuplicate() || !tryToCopy(file, stem, replaced, "COPYING FILE ...")) return false;
    if (asking().show({.title = "FILE SUCCESSFULLY DUPLICATED!",
                       .text = "File has been SAVED AS (duplicated)!\n\nWould you like to add the "
                               "duplicated file to the file listing?",
                       .icon = core::Icon::Question,
                       .buttons = core::Buttons::YesNo,
                       .sound = core::Sound::Warning}) == Button::Yes) {
        list_.ADD_FILE(profile);
        added = stem;
    }
    return true;
}

}  // namespace clientfiles
