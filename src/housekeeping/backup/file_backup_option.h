// The wizard's step that makes a backup: of a folder or of the selected client. An older backup of the
// same name stays until the new one is whole.
#pragma once

#include "classes/controls/a_pathbox.h"
#include "classes/wizard.h"
#include "housekeeping/backup/backup_choices.h"
#include "platform/transfer/zip.h"

namespace housekeeping {

class FILE_BACKUP_OPTION : public classes::WizardStep {
   public:
    FILE_BACKUP_OPTION(classes::Wizard& wizard, BackupChoices& choices);

   private:
    QWidget* dataToBackUp();
    void showWhatIsBackedUp();
    bool verify() override;
    void next() override;
    void backup(const QString& archive, platform::Older older);

    BackupChoices& choices_;
    classes::a_pathbox *const txtSource, *const txtBackTo;
    classes::a_commandbutton *const cmdSource, *const cmdBackTo;
    classes::a_checkbox* const chkExcludeZips;
    classes::a_textbox* const txtZipFile;
};

}  // namespace housekeeping
