#include "clientfiles/file_ask2update.h"

#include <QFile>

#include "classes/controls/a_pathbox.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/configuration/settings.h"
#include "tables/memory_file.h"

namespace clientfiles {

using namespace classes;

namespace {

void convertWithoutAsking(bool always) {
    const QString path = core::settings().gcSysFiles + "NOASK2UPDATE.MEM";
    if (!always) return void(QFile::remove(path));
    tables::MemoryFile file;
    file.set("llOk2Update", true);
    file.write(path);
}

}  // namespace

FILE_ASK2UPDATE::FILE_ASK2UPDATE(const QString& lcFileSelected)
    : a_form("FILE_ASK2UPDATE", "File Needs to be Updated!") {
    auto* txtFileSelected = new a_pathbox("txtFileSelected");
    txtFileSelected->setText(lcFileSelected);
    auto* question = new a_label("OK TO UPDATE FILE STRUCTURES?");
    question->setFont(look::bold(question->font()));
    auto* chkNoAsk =
        new a_checkbox("chkNoAsk", "Update files selected in the &future without asking?");
    chkNoAsk->changed = [chkNoAsk] { convertWithoutAsking(chkNoAsk->isChecked()); };
    cmdUpdate = new a_commandbutton("cmdUpdate", "&Update");
    auto* cmdDontUpdate = new a_commandbutton("cmdDontUpdate", "&Don't Update");

    auto* lines = new QVBoxLayout(this);
    auto* fields = new Fields;
    fields->add("File Selected", txtFileSelected);
    lines->addLayout(fields);
    lines->addSpacing(look::Gap);
    lines->addWidget(new a_label(
        "The file you selected needs the file structures updated to work with this version of "
        "Zorvane."));
    lines->addWidget(question);
    lines->addSpacing(look::Gap);
    lines->addWidget(chkNoAsk);
    lines->addLayout(new Buttons({cmdUpdate, cmdDontUpdate}));

    connect(cmdUpdate, &QPushButton::clicked, this, [this] {
        llOK2Update = true;
        release();
    });
    connect(cmdDontUpdate, &QPushButton::clicked, this, &FILE_ASK2UPDATE::QueryUnload);
}

void FILE_ASK2UPDATE::QueryUnload() {
    core::asking().tell(
        "FILE WILL NOT BE SELECTED!",
        "Since you elected to NOT update your data files, the file will NOT be selected!",
        core::Icon::Stop);
    release();
}

}  // namespace clientfiles
