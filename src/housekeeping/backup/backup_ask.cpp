#include "housekeeping/backup/backup_ask.h"

#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "core/client/selected_client.h"
#include "housekeeping/backup/file_backrest_wizard.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;

BACKUP_ASK::BACKUP_ASK(const QString& lcOption, const QString& lcDescription)
    : a_form("BACKUP_ASK", "CAUTION ... DID YOU BACKUP YOUR FILE?"), asked(selectedAsHeIs()) {
    auto* cmdBackup = new a_commandbutton("cmdBackup", "&Backup");
    auto* cmdSkip = new a_commandbutton("cmdSkip", "&Skip Backup");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(makeHeading(lcOption.toUpper(), "lblOption"));
    lines->addWidget(makeParagraph(lcDescription));
    lines->addWidget(new a_line);
    lines->addLayout(dialogButtons({cmdBackup, cmdSkip}));
    connect(cmdBackup, &QPushButton::clicked, this, &BACKUP_ASK::backUp);
    connect(cmdSkip, &QPushButton::clicked, this, &BACKUP_ASK::goOn);
}

void BACKUP_ASK::backUp() {
    const Hidden hidden(*this);
    // The wizard tells by itself what else has kept it from making one.
    if (const auto client = file_backrest_wizard())
        asked = *client;
    else
        tellNoBackup(
            "The backup wizard was cancelled.  If you need a backup first, do not go on with this "
            "option.");
    goOn();
}

void BACKUP_ASK::goOn() {
    llOK2Continue = true;
    release();
}

std::optional<core::AskedClientFile> goesOnAfterCaution(const QString& option,
                                                        const QString& description) {
    BACKUP_ASK caution(option, description);
    caution.run();
    if (!caution.llOK2Continue || !core::selectedClient().glFileSelected) return {};
    return caution.asked;
}

}  // namespace housekeeping
