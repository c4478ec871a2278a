// The wizard that backs client files up into a ZIP archive or brings them back, and its first step.
#pragma once

#include <optional>

#include "classes/wizard.h"
#include "housekeeping/backup/backup_choices.h"

namespace housekeeping {

inline const QString BackupWizardCaption = "Backup / Restore Wizard";
// Room for the largest step, so that the buttons stay below the mouse.
constexpr QSize BackupStepSize(620, 470);

// With a task it begins at the second step. Answers BackupChoices::client, or nothing when the person has cancelled.
std::optional<core::AskedClientFile> file_backrest_wizard(
    std::optional<BackupChoices::Task> task = {});

class FILE_BACKUP_1 : public classes::WizardStep {
   public:
    FILE_BACKUP_1(classes::Wizard& wizard, BackupChoices& choices);

   private:
    void viewContents();
};

}  // namespace housekeeping
