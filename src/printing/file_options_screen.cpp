#include "printing/file_options_screen.h"

#include <QDir>
#include <QFileInfo>

#include "core/asking.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace printing {

using namespace classes;

namespace {

QString programFor(const QString& extension) {
    if (extension == "pdf") return "Adobe Acrobat";
    if (extension == "doc" || extension == "rtf") return "Microsoft Word";
    if (extension == "xls") return "Microsoft Excel";
    return extension == "txt" ? "the default text editor" : "the default web browser";
}

QString openCaption(const QString& extension) {
    return "Open file after printing &with " + programFor(extension);
}

}  // namespace

FileOptionsScreen::FileOptionsScreen(const char* name, const QString& caption,
                                     const FileOptions& proposed, QWidget* belowFolder)
    : a_form(name, caption),
      file(proposed),
      cboPTFType(new a_ptf_types("cboPTFType")),
      chkPTF(new a_checkbox("chkPTF", openCaption("html"))),
      txtPTFFilename(new a_textbox("txtPTFFilename", 200, a_textbox::OneValue)),
      txtPTFFolder(new a_textbox("txtPTFFolder", 0, a_textbox::OneValue)),
      chkAppendPDF(new a_checkbox("chkAppendPDF", "&Append to existing PDF file")) {
    auto* fields = new Fields;
    (new QVBoxLayout(this))->addLayout(fields);
    auto* cmdPTFFilename = new a_dots_button("cmdPTFFilename");
    auto* cmdPTFFolder = new a_dots_button("cmdPTFFolder");
    for (a_textbox* box : {txtPTFFilename, txtPTFFolder})
        box->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields->add("File &type", cboPTFType);
    fields->add("File &name", {txtPTFFilename, cmdPTFFilename});
    fields->add("Save file in folder", {txtPTFFolder, cmdPTFFolder});
    if (belowFolder) fields->add(belowFolder);
    fields->add(chkPTF);
    fields->add(chkAppendPDF);
    chkPTF->setMinimumWidth(chkPTF->sizeHint().width() * 11 / 10);  // for its longest caption
    txtPTFFolder->setMinimumWidth(fontMetrics().averageCharWidth() * 70);
    txtPTFFolder->setEnabled(false);

    cboPTFType->setEntry(file.lcPTF_Type);
    if (cboPTFType->currentIndex() < 0) cboPTFType->setCurrentIndex(0);
    txtPTFFilename->setText(file.lcFilename);
    setFolder(file.lcPTF_Folder);
    chkPTF->setChecked(file.llPTF_Open_After_Printing);
    chkAppendPDF->setChecked(file.llAppendPDF);
    typeChanged();

    cboPTFType->changed = [this] { typeChanged(); };
    connect(cmdPTFFilename, &QPushButton::clicked, this, &FileOptionsScreen::chooseFile);
    connect(cmdPTFFolder, &QPushButton::clicked, this, &FileOptionsScreen::chooseFolder);
}

void FileOptionsScreen::addButtons(std::initializer_list<QWidget*> buttons) {
    firstButton_ = *buttons.begin();
    static_cast<QVBoxLayout*>(layout())->addLayout(dialogButtons(buttons));
}

void FileOptionsScreen::fixType(const QString& type) {
    cboPTFType->setEntry(type);
    cboPTFType->setEnabled(false);
    typeChanged();
}

void FileOptionsScreen::setFolder(const QString& folder) {
    file.lcPTF_Folder = platform::withSeparator(folder.trimmed());
    txtPTFFolder->setText(file.lcPTF_Folder);
    txtPTFFolder->setToolTip(file.lcPTF_Folder);
}

void FileOptionsScreen::takeFolder(const QString& folder) {
    setFolder(folder);
    firstButton_->setFocus();
}

void FileOptionsScreen::typeChanged() {
    const bool isPdf = cboPTFType->extension() == "pdf";
    chkAppendPDF->setVisible(isPdf);
    if (!isPdf) chkAppendPDF->setChecked(false);
    chkPTF->setText(openCaption(cboPTFType->extension()));
}

void FileOptionsScreen::chooseFile() {
    const QString type = cboPTFType->currentText();
    const QString chosen = core::asking().chooseFile(
        {.title = "Select " + type + " file",
         .button = "SELECT",
         .filters = {{type + " files", "*." + type.toLower()}},
         .folder = QFileInfo(file.lcPTF_Folder).isDir() ? file.lcPTF_Folder : QString()});
    if (chosen.isEmpty()) return;
    txtPTFFilename->setText(bareName_ = QFileInfo(chosen).completeBaseName());
    takeFolder(QDir::toNativeSeparators(QFileInfo(chosen).path()));
}

void FileOptionsScreen::chooseFolder() {
    const QString chosen = core::asking().chooseFolder(
        {.title = "SELECT FOLDER", .prompt = "Save file in folder:", .folder = file.lcPTF_Folder});
    if (!chosen.isEmpty()) takeFolder(chosen);
}

bool FileOptionsScreen::takeName() {
    const QString typed = txtPTFFilename->text().trimmed();
    const QString name = typed == bareName_ ? typed : cboPTFType->withoutExtension(typed).trimmed();
    if (!isFileName(typed)) {
        core::asking().tell("INVALID FILE NAME ENTERED!",
                            "The file name you entered cannot be used!\n\n"
                            "Invalid characters are:  \\ / : * ? \" < > |");
    } else if (name.isEmpty()) {
        core::asking().tell("FILE NAME NOT ENTERED!", "You did not enter a file name!");
    } else {
        txtPTFFilename->setText(file.lcFilename = bareName_ = name);
        return true;
    }
    txtPTFFilename->setFocus();
    return false;
}

bool FileOptionsScreen::check_settings() {
    if (!takeName()) return false;
    file.lcPTF_Type = cboPTFType->currentData().toString();
    file.llPTF_Open_After_Printing = chkPTF->isChecked();
    file.llAppendPDF = chkAppendPDF->isChecked();
    file.lcFile =
        tables::actualPath(file.lcPTF_Folder + file.lcFilename + '.' + cboPTFType->extension());
    if (file.llAppendPDF || mayBeWritten(file.lcFile)) return true;
    txtPTFFilename->setFocus();  // for another name
    return false;
}

// That they cannot be remembered keeps no report from being written.
void FileOptionsScreen::save(const QString& folder) {
    tryTo([&] { saveOptions(file, folder); });
}

}  // namespace printing
