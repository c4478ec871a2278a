#include "clientfiles/file_save_as.h"

#include "classes/look.h"
#include "clientfiles/file_commands.h"
#include "core/asking.h"
#include "core/client/create_files.h"
#include "core/client/selected_client.h"
#include "core/dates.h"

namespace clientfiles {

using namespace classes;
using core::asking;

FILE_SAVE_AS::FILE_SAVE_AS()
    : NewNameScreen("FILE_SAVE_AS", "Save File As",
                    ListedFile::at(core::selectedClient().gcFileSelected)) {
    const core::SelectedClient& client = core::selectedClient();
    const QString folder = file.FOLDER.size() > 1 ? file.FOLDER.chopped(1) : file.FOLDER;
    addFile("Company:   [ " + client.gcCompany + " ]    Year-end:   [ " +
                core::SayDate(client.gdYr_End, 5) + " ]",
            "File is currently located in folder:", folder);
    addNewName("&Save File As:", 50);
    addNewFolder(folder);

    auto* lblNote = new a_label("[  Important Note  ]");
    lblNote->setFont(look::bold(font()));
    lines->addSpacing(look::Gap);
    lines->addWidget(lblNote);
    lines->addWidget(
        new a_label("UnReset files will NOT be duplicated under the new filename because the files "
                    "in the unreset file can NOT be renamed."));
    addButtons();
}

bool FILE_SAVE_AS::ok() {
    if (!isValidDuplicate()) return false;
    const QString stem = target().stem();
    const auto replaced = clientThere(stem);
    if (replaced && !asking().agree("OK TO OVERWRITE THE FILE?",
                                    "A file with the SAME name already exists in the folder you "
                                    "selected!\n\nDO YOU WISH TO OVERWRITE THE FILE?",
                                    core::Button::No))
        return false;
    if (!agreesToDuplicate()) return false;
    if (!core::Create_Files_OK(stem, file.stem())) return true;
    if (!tryToCopy(file, stem, replaced, " ONE MOMENT PLEASE WHILE YOUR FILE IS SAVED ... "))
        return false;
    asking().tell("FILE SAVED!", "The file you selected:\n\n" + file.stem() +
                                     "\n\n have been SAVED to filename:\n\n" + target().FILENAME);
    return true;
}

}  // namespace clientfiles
