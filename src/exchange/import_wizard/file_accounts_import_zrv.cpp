#include "exchange/import_wizard/file_accounts_import_zrv.h"

#include "classes/controls/labels.h"
#include "classes/controls/paragraph.h"
#include "classes/fields.h"
#include "classes/look.h"

namespace exchange {

using namespace classes;

FILE_ACCOUNTS_IMPORT_ZRV::FILE_ACCOUNTS_IMPORT_ZRV()
    : a_form("FILE_ACCOUNTS_IMPORT_ZRV", "Import Chart of Accounts from ZRV File") {
    auto* chkZapB4Import = new a_checkbox(
        "chkZapB4Import",
        "Remove ALL accounts (including transactions) BEFORE importing accounts from ZRV file?");
    chkZapB4Import->setEntry(ClientFileOptions().llZapB4Import);
    auto* chkImportGroups = new a_checkbox("chkImportGroups", "Import group and sub-groups?");
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, [=, this] {
        options = {chkZapB4Import->isChecked(), chkImportGroups->isChecked()};
        release();
    });

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(makeHeading("Options when importing from a ZRV data file."));
    parts->addSpacing(look::Gap);
    parts->addWidget(chkZapB4Import);
    parts->addWidget(
        makeParagraph("If you do NOT remove all accounts before importing, you will be prompted if "
                      "a duplicate account number is being imported."));
    parts->addSpacing(look::Gap);
    parts->addWidget(chkImportGroups);
    parts->addWidget(
        makeParagraph("Mark this checkbox to ALSO import groups and sub-groups that were entered "
                      "in the ZRV import file."));
    parts->addLayout(dialogButtons({cmdOK}));
}

FILE_ACCOUNTS_IMPORT_DUPE::FILE_ACCOUNTS_IMPORT_DUPE(const QString& existing,
                                                     const QString& imported)
    : a_form("FILE_ACCOUNTS_IMPORT_DUPE", "Duplicate Account Number Found") {
    const auto account = [](const char* name, const QString& text) {
        auto* label = new a_label(text, name);
        label->setTextFormat(Qt::PlainText);
        label->setFont(look::bold(label->font()));
        return label;
    };
    auto* fields = new Fields;
    fields->add("Existing Account:", account("lblExisting", existing));
    fields->add("Import Account:", account("lblImport", imported));

    const auto button = [this](const char* name, const char* caption, DuplicateAnswer means) {
        auto* made = new a_commandbutton(name, caption);
        connect(made, &QPushButton::clicked, this, [=, this] { answer = means, release(); });
        return made;
    };
    auto* parts = new QVBoxLayout(this);
    parts->addWidget(new a_label(
        "The following account number already exists.  Do wish to update it with the import "
        "account?"));
    parts->addSpacing(look::Gap);
    parts->addLayout(fields);
    parts->addSpacing(look::Gap);
    parts->addLayout(new Buttons({button("cmdUpdate", "&Update", {true, true}),
                                  button("cmdDontUpdate", "&Don't Update", {false, true}),
                                  button("cmdUpdateAll", "Update All", {true, false}),
                                  button("cmdDontUpdateAny", "Don't Update Any", {false, false})}));
}

}  // namespace exchange
