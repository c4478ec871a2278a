// What goes into a backup, and what is noted once it is made.
#pragma once

#include <QStringList>

#include "housekeeping/backup/backup_choices.h"

namespace housekeeping {

bool isBackupName(const QString& name);  // of a file in the chosen folder; it may have dots
QString backupPath(const BackupChoices& choices);
QStringList filesToBackUp(const BackupChoices& choices);

// Today is the date of the last backup for every client file among these; to `selected` that is no change. Answers
// why it is not for some; nobody is asked.
QStringList stampBackupDate(const QStringList& files, core::AskedClientFile& selected);
bool rememberBackupFolder(const QString& folder);  // true: it was another one

}  // namespace housekeeping
