#include "clientfiles/new_name_screen.h"

#include <QDir>

#include "classes/look.h"
#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/dates.h"
#include "core/files.h"
#include "platform/folders.h"

namespace clientfiles {

using namespace classes;
using core::asking;

NewNameScreen::NewNameScreen(const char* name, const QString& caption, const ListedFile& file)
    : a_form(name, caption), file(file), lines(new QVBoxLayout(this)), fields_(new Fields) {
    allow_resize = false;
}

void NewNameScreen::addListedFile() {
    addFile("COMPANY:  " + file.COMPANY + " -  YEAR-END:  " + core::SayDate(file.YR_END, 8),
            "File is located in folder:", file.FOLDER);
}

void NewNameScreen::addFile(const QString& heading, const QString& folderCaption,
                            const QString& folder) {
    auto* lblCompany = new a_label(heading, "lblCompany");
    lblCompany->setFont(look::bold(font()));
    lines->addWidget(lblCompany);
    lines->addWidget(new a_line);
    lines->addSpacing(look::SmallGap);
    lines->addLayout(fields_);
    fields_->add(folderCaption, new a_pathbox("txtFolder", folder));
    fields_->add("Current Filename:", new a_pathbox("txtFileName", file.FILENAME));
}

void NewNameScreen::addNewName(const QString& caption, int width) {
    txtNewName = new a_textbox("txtNewName", width);
    txtNewName->setCapitals();
    txtNewName->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields_->add(caption, txtNewName);
}

void NewNameScreen::addNewFolder(const QString& folder) {
    auto* cmdFolder = new a_dots_button("cmdFolder");
    fields_->add("Save File in folder:",
                 {txtNewFolder = new a_pathbox("txtNewFolder", folder), cmdFolder});
    connect(cmdFolder, &QPushButton::clicked, this, &NewNameScreen::chooseFolder);
}

void NewNameScreen::addButtons() {
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, [this] {
        if (ok())
            release();
        else
            txtNewName->setFocus();
    });
}

void NewNameScreen::chooseFolder() {
    const QString start = QFileInfo(file.FOLDER).isDir() ? file.FOLDER : QDir::currentPath();
    const QString folder = asking().chooseFolder({"Save File in Folder", "Select Folder", start});
    if (!folder.isEmpty()) txtNewFolder->setText(folder);
}

ListedFile NewNameScreen::target() const {
    return {txtNewFolder ? platform::withSeparator(txtNewFolder->text()) : file.FOLDER,
            txtNewName->text().trimmed()};
}

bool NewNameScreen::isValidName() const {
    if (core::FNAME_OK(target().FILENAME)) return true;
    asking().tell("INVALID FILE NAME ENTERED!",
                  "The file name you entered contains an invalid character!\n\n"
                  "Invlid characters are:   \\ / : * ? \" < > | . ");
    return false;
}

bool NewNameScreen::isValidDuplicate() const {
    if (core::isSameClientFile(file.stem(), target().stem()))
        asking().tell("FILENAME ENTER THE SAME!",
                      "The file you have selected to SAVE AS is the SAME file you are trying to "
                      "overwrite!  You cannot copy the same file over itself!");
    else if (target().FILENAME.isEmpty())
        asking().tell("NEW FILE NAME NOT ENTERED!",
                      "You MUST enter a file name if you want to duplicate file!");
    else
        return isValidName();
    return false;
}

bool NewNameScreen::agreesToDuplicate() const {
    const QString to = target().stem();
    const char* note = core::takesClosedYearsAway(file.stem(), to)
                           ? "\n\nNOTE:  The UnReset files under that name will be DELETED."
                           : "";
    return asking().agree(
        "SAVE AS (DUPLICATE) FILE?",
        "OK to SAVE AS (duplicate) file from:  \n\n" + file.stem() + "\n\nTO\n\n" + to + note,
        core::Button::No);
}

QString NewNameScreen::alreadyThere() const {
    return "There is already a file named " + target().FILENAME + " in the " + target().FOLDER +
           " folder!\n\n";
}

}  // namespace clientfiles
