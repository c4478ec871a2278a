// Folders, drives and files as the running system has them. Every folder answered here ends in the
// system's separator.
#pragma once

#include <QString>

namespace platform {

// Of the running program file: what ships with the program lies there.
QString programFolder();
void setProgramFolder(const QString& folder);  // for tests alone

// The user's own folder: USERPROFILE, or his home.
QString userFolder();
// Where the program keeps what belongs to this user, or to all users of the computer:
// AppData\Local\<name>\ below USERPROFILE, <name>\ below ALLUSERSPROFILE. Where that variable is not
// set: <name> in the folder that the system has for a user's data, on Windows the current folder. It
// may not exist yet.
enum class For { User, AllUsers };
QString systemFolder(const QString& name, For whom);
// The drive of the current folder on Windows ("C:\"), else the user's folder: there a new
// configuration puts the data folder. With ZRV_DATA_IN_PROFILE in the environment, as tests have it, the
// user's folder on Windows too.
QString startOfDataFolder();

QString withSeparator(const QString& folder);  // an empty one stays empty
// "C:\", "\\server\share\" or "/"; of an empty path empty.
QString rootOf(const QString& path);
bool isReachable(const QString& path);  // its drive or share

// The path in capitals, on systems where letter case does not count; elsewhere as it is.
QString inCapitals(const QString& path);
inline bool isSamePath(const QString& a, const QString& b) {
    return inCapitals(a) == inCapitals(b);
}

// Are the two one file, whatever the spelling? A missing file is the same as one whose folder and
// name are the same.
bool isSameFile(const QString& a, const QString& b);

// Of the drive or file system that holds the path, in bytes; 0 when it cannot be reached. Free is what
// this user may still use.
qint64 driveSize(const QString& path);
qint64 freeSpace(const QString& path);

// Windows keeps some names for devices, with any extension: "NUL", "COM1.TXT".
bool isDeviceName(const QString& fileName);

// A path that no file has yet: the folder, "ZRV06_", the number of the process, a unique part and the
// extension.
QString temporaryPath(const QString& folder, const QString& extension = ".TMP");
// At the program's end: those of this process and of processes that have ended. Copies of other logons
// may share the folder.
void eraseTemporaryFiles(const QString& folder);
// In folders that are shared: those that somebody's program has left when it was ended, on whichever
// computer. Nobody holds them, and nobody has written to them for an hour.
void eraseAbandonedFiles(const QString& folder);
bool isTemporaryName(const QString& fileName);

}  // namespace platform
