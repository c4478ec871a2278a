// What the steps of the backup and restore wizard show and change.
#pragma once

#include <QString>

#include "core/client/client_files.h"

namespace housekeeping {

core::AskedClientFile selectedAsHeIs();

struct BackupChoices {
    BackupChoices();  // as they are proposed for the selected client

    enum Task { BackUp = 1, Restore };
    int lnOpt = BackUp;

    enum Files { OfFolder = 1, OfSelectedClient };
    int lnBFiles = OfFolder;
    bool llExcludeZips = true;
    QString lcDir1;      // the folder that is backed up
    QString lcZipFile;   // without folder and extension
    QString lcLastBkup;  // "Last Backup: ..."
    QString lcBackTo;

    enum Members { AllFiles = 1, OneFile };
    enum Place { ChosenFolder = 1, DataFolder, BesideBackup };
    QString lcSource;
    int lnOne_All = AllFiles;
    QString lcOne_File;
    int lnRestoreFolder = ChosenFolder;
    QString lcDestination;

    // The selected one as the wizard has found him; after that as the backup holds him, or as a restore has left him.
    core::AskedClientFile client = selectedAsHeIs();

    static QString proposedName(int lnBFiles);  // for lcZipFile
};

QString whereBackupsLie();  // the backup folder where it exists, else the data folder

}  // namespace housekeeping
