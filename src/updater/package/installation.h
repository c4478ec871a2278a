// Puts the files of a package in the place of those in the program folder: all or none, wherever the
// updater is stopped. Whoever calls these holds the core::UpdateLock.
//
// The members are unpacked into a sub-folder and flushed, and the files that they replace get a second name
// there. Then a note lists them, and each takes its place by one rename, the program file last: its time
// is the version. When one cannot, the note gets another name and the old files go back.
#pragma once

#include "platform/transfer/zip.h"

namespace updater {

// False: `progress` has stopped it. Then, and when it throws Refused or TableError, the old files are
// there, unless core::isUpdateCutShort() says that not even that could be done.
bool installFiles(const platform::ZipArchive& archive, const QString& programFolder,
                  const QString& programName, const platform::Progress& progress = {});

// Of an exchange that was cut short. True: the new files are there now. Throws TableError when it can
// neither be finished nor undone.
bool finishOrUndo(const QString& programFolder);

}  // namespace updater
