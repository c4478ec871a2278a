#include "clientfiles/listing/filelist_rename.h"

#include "clientfiles/file_commands.h"
#include "clientfiles/listing/file_facts.h"
#include "clientfiles/listing/file_list_messages.h"
#include "core/asking.h"
#include "core/client/auto_archive.h"
#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"

namespace clientfiles {

using core::asking;

FILELIST_RENAME::FILELIST_RENAME(FileListTable& list, const ListedFile& file)
    : NewNameScreen("FILELIST_RENAME", "Rename File", file), list_(list) {
    addListedFile();
    addNewName("&Rename to:", FileListTable::NameWidth);
    addButtons();
}

bool FILELIST_RENAME::isFreeName() const {
    FileFinder files;
    const auto isTaken = [&](const QString& extension) {
        return files.exists(target().stem() + extension);
    };
    if (target().FILENAME.isEmpty())
        asking().tell("NEW FILE NAME NOT ENTERED!",
                      "You MUST enter a new file name if you want to RENAME file!");
    else if (std::ranges::any_of(core::memberExtensions(), isTaken))
        asking().tell("FILE ALREADY EXISTS!", alreadyThere() + "Unable to rename file!");
    else if (!target().fits())
        tellTooLong({target().stem()});
    else
        return isValidName();
    return false;
}

bool FILELIST_RENAME::ok() {
    if (!isFreeName()) return false;
    const ListedFile to = target();
    QString& gcFileSelected = core::selectedClient().gcFileSelected;
    const bool AutoSelect =
        !gcFileSelected.isEmpty() && core::isSameClientFile(file.stem(), gcFileSelected);
    if (AutoSelect)
        asking().tell("NOTE:  FILE WILL BE SELECTED!",
                      "Because you are renaming the file you currently have selected, after it is "
                      "renamed, it will be automatically selected to prevent any errors at a later "
                      "time!");
    if (!asking().agree(
            "RENAME FILE?",
            "OK to RENAME file from:  \n\n" + file.FILENAME + "\n\nTO\n\n" + to.FILENAME,
            core::Button::No))
        return false;
    const QStringList copies = core::archiveCopiesOf(file.stem());
    if (!tryToRename(file, to.FILENAME)) return false;
    renamed = to.stem();
    if (AutoSelect) gcFileSelected = renamed;  // before anything that may fail
    core::renameInMRSF(file.stem(), renamed);
    list_.rename(file.stem(), to.FILENAME);
    core::markArchiveCopies(copies, renamed);
    asking().tell("FILE SUCCESSFULLY RENAMED!", "File has been renamed!");
    return true;
}

}  // namespace clientfiles
