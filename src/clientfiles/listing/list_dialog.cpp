#include "clientfiles/listing/list_dialog.h"

#include <QCloseEvent>

#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/configuration/settings.h"

namespace clientfiles {

using namespace classes;

ListDialog::ListDialog(const char* name, const QString& caption)
    : a_form(name, caption), lines(new QVBoxLayout(this)) {}

void ListDialog::addButtons() {
    cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &ListDialog::ok);
}

void ListDialog::QueryUnload() {
    lnOption = 0;
    release();
}

void ListDialog::closeEvent(QCloseEvent* event) {
    event->ignore();
    release();
}

FileOrFolderDialog::FileOrFolderDialog(const char* name, const QString& caption,
                                       const QString& purpose, const QList<Option>& options)
    : ListDialog(name, caption),
      cmdChoose(new a_dots_button("cmdChoose")),
      txtFileFolder(new a_pathbox("txtFileFolder")) {
    lines->addWidget(new a_label(purpose));
    lines->addWidget(new a_label("Select one of the following or CANCEL to abort."));
    lines->addSpacing(look::LineGap);
    QStringList captions;
    for (const Option& option : options)
        captions += option.caption;
    auto* opgOption = new a_optiongroup("opgOption", captions);
    lines->addWidget(opgOption);
    lines->addSpacing(look::Gap);
    auto* lblFileFolder = new a_label(options.first().label, "lblFileFolder");
    lines->addWidget(lblFileFolder);
    auto* path = new QHBoxLayout;
    path->setSpacing(look::SmallGap);
    path->addWidget(txtFileFolder);
    path->addWidget(cmdChoose);
    lines->addLayout(path);
    addButtons();

    opgOption->changed = [=, this] {
        lnOption = opgOption->chosen();
        lblFileFolder->setText(options[lnOption - 1].label);
        optionChanged();
    };
    connect(cmdChoose, &QPushButton::clicked, this, &FileOrFolderDialog::choose);
}

void FileOrFolderDialog::setChosen(const QString& path) {
    txtFileFolder->setText(lcFileFolder = path);
}

QString FileOrFolderDialog::askForFolder(const QString& title) {
    setChosen(core::asking().chooseFolder({title, "Select Folder", core::settings().gcDataDir}));
    return lcFileFolder;
}

void FileOrFolderDialog::confirmFolder(const QString& title, const QString& question) {
    if (core::asking().agree(title, question))
        ok();
    else
        setChosen({});
}

void FileOrFolderDialog::ok() {
    if (!lcFileFolder.isEmpty()) return release();
    tellNothingChosen();
    cmdChoose->setFocus();
}

void FileOrFolderDialog::QueryUnload() {
    lcFileFolder.clear();
    ListDialog::QueryUnload();
}

}  // namespace clientfiles
