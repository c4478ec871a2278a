#include "housekeeping/backup/file_backrest_wizard.h"

#include "classes/controls/labels.h"
#include "core/client/selection.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "housekeeping/backup/backup_contents.h"
#include "housekeeping/backup/file_backup_option.h"
#include "housekeeping/backup/file_backup_restore_option.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;

std::optional<core::AskedClientFile> file_backrest_wizard(std::optional<BackupChoices::Task> task) {
    const WithoutStatusPanel meanwhile;
    BackupChoices choices;
    Wizard wizard(2);
    if (task) {
        choices.lnOpt = *task;
        wizard.lnFormNo = 2;
    }
    const bool isDone = wizard.run([&](int step) -> Wizard::Step {
        if (step == 1) return std::make_unique<FILE_BACKUP_1>(wizard, choices);
        if (choices.lnOpt == BackupChoices::BackUp)
            return std::make_unique<FILE_BACKUP_OPTION>(wizard, choices);
        return std::make_unique<FILE_BACKUP_RESTORE_OPTION>(wizard, choices);
    });
    if (!isDone) return {};
    return choices.client;
}

FILE_BACKUP_1::FILE_BACKUP_1(Wizard& wizard, BackupChoices& choices)
    : WizardStep(wizard, {.name = "FILE_BACKUP_1",
                          .caption = BackupWizardCaption,
                          .heading = "Backup / Restore Option",
                          .description = {},
                          .buttons = Buttons::Previous}) {
    setMinimumSize(BackupStepSize);
    fields->addWide(holds(new a_optiongroup("opgOpt", {"&Backup data files", "&Restore data files"},
                                            "  What would you like to do?"),
                          choices.lnOpt));
    auto* cmdView = new a_commandbutton("cmdView", "&View Backup File Contents");
    cmdView->setFocusPolicy(Qt::NoFocus);  // Enter leads on from the choice to Next
    fields->addWide(inOneLine(
        {cmdView, makeHint("Click this button to see the contents of an existing backup file.")}));
    connect(cmdView, &QPushButton::clicked, this, &FILE_BACKUP_1::viewContents);
}

void FILE_BACKUP_1::viewContents() {
    const Hidden hidden(*this);
    const QString recent = core::stemOfRecent(core::settings().gcLastFile[1]);
    const QString archive =
        selectBackupFile(recent.isEmpty() ? whereBackupsLie() : core::folderOf(recent));
    if (!archive.isEmpty()) showContents(archive);
}

}  // namespace housekeeping
