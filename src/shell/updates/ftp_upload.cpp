#include "shell/updates/ftp_upload.h"

#include <QFileInfo>

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/transfer/ftp_routines.h"

namespace shell {

using namespace classes;

ftp_upload::ftp_upload()
    : a_form("ftp_upload", "Use FTP To Upload a File"),
      txtSourceFile(makeDisplay("txtSourceFile")),
      txtFileSize(makeDisplay("txtFileSize", "0", 11)) {
    txtFileSize->setAlignment(Qt::AlignRight);
    auto* fields = new Fields;
    fields->add(
        "File to upload",
        {txtSourceFile, makeButton<a_dots_button>("cmdGetFile", "...", [this] { chooseFile(); })});
    fields->add("File Size", {txtFileSize, new a_label("bytes")});
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(dialogButtons({makeButton("cmdOK", "&OK", [this] { upload(); })}));
}

void ftp_upload::chooseFile() {
    const QString file = core::asking().chooseFile(
        {.title = "Select File to FTP", .prompt = "File to FTP", .button = "Select"});
    if (file.isEmpty()) return;
    txtSourceFile->setText(file);
    txtFileSize->setText(core::bytesText(QFileInfo(file).size()));
}

void ftp_upload::upload() {
    const QString file = txtSourceFile->text();
    if (file.isEmpty())
        return core::asking().tell(
            "NO FILE SELECTED!",
            "You need to select a file before you can upload the file to the FTP site.");
    const Hidden meanwhile(*this);
    core::FTP_UPLOAD(core::ftpAccount("Upload/Server", "Upload/User", "Upload/Password"), file,
                     "/users/upload/" + QFileInfo(file).fileName().toLower());
}

}  // namespace shell
