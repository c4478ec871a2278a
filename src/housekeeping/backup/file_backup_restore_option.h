// The wizard's step that restores from a backup: all of it or one client, into a folder. It asks before
// client files are replaced, says which ones were, and offers to list them.
#pragma once

#include "classes/controls/a_pathbox.h"
#include "classes/wizard.h"
#include "core/asking.h"
#include "housekeeping/backup/backup_choices.h"

namespace housekeeping {

class FILE_BACKUP_RESTORE_OPTION : public classes::WizardStep {
   public:
    FILE_BACKUP_RESTORE_OPTION(classes::Wizard& wizard, BackupChoices& choices);

   private:
    QWidget* whichFiles();
    void chooseSource();
    void followDestinationOption();
    bool hasSource(core::Icon icon);
    void viewContents();
    bool verify() override;
    void next() override;
    void restore();

    BackupChoices& choices_;
    classes::a_pathbox *const txtSource, *const txtDestination;
    classes::a_commandbutton *const cmdSource, *const cmdDestination;
    classes::a_textbox* const txtOneFile;
    classes::a_optiongroup *const opgOneAll, *const opgRestoreFolder;
};

}  // namespace housekeeping
