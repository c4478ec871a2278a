// Small services for files and folders.
#pragma once

#include <QString>

namespace core {

// May a client file or an exported file be called that? Refuses \ / : * ? " < > | and the full stop,
// control characters, and names that Windows keeps for devices.
bool FNAME_OK(const QString& lcFileName);

// Is there such a file, in whatever letters its name is written?
bool exists(const QString& path);

// The folder in which it lies, as the system writes it, with the separator at its end.
QString folderOf(const QString& file);

// Makes it if it is missing; in the data folder, for whoever may work there. False when there is none then.
bool makeFolder(const QString& folder);

bool WRITE_OK(const QString& lcFolder);  // can a file be made there?
bool EXE_IN_USE(const QString& lcExe);   // it cannot be opened for writing

// --- No screen calls these; they belong to the system and stay.

// A new name in the temporary folder: eight letters and digits, and ".TMP".
QString GetTFN();

qint64 FileSize(const QString& lcFile);         // 0 when it cannot be opened
qint64 Space_Available(const QString& lcFile);  // on the drive of that path

// Deletes a folder with everything in it after asking, and tells what went wrong. True when the folder
// is gone. A drive or share as a whole is never deleted.
bool DELTREE(const QString& lcFolder2Delete);

// Removes empty lines from a text file. False when it could not be written; it is as before then.
bool PURGEBLINE(const QString& lcTextFile);

}  // namespace core
