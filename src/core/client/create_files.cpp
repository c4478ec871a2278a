#include "core/client/create_files.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QUuid>

#include "core/asking.h"
#include "core/client/client_tables.h"
#include "platform/copy_file.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace core {

namespace {

bool canCreate(const QString& path) {
    QFile file(path);
    return file.open(QFile::WriteOnly | QFile::NewOnly) && file.remove();
}

void tellCannotCreate(const QString& file) {
    QString drive = platform::rootOf(file);
    if (drive.size() > 1 && drive.endsWith(QDir::separator())) drive.chop(1);
    asking().tell(
        "UNABLE TO CREATE FILE!",
        "Zorvane can NOT create a file on the " + drive +
            " drive.  The following reasons may be causing this problem:\n\n"
            "1.  If you are trying to create a file on a floppy disk, the disk may be write "
            "protected, defective, or not ready.\n"
            "2.  If you are trying to create the file on a local hard drive, the disk may be "
            "defective or some other program you are running may be causing a conflict.\n"
            "3.  If you are trying to create the file on a network, you may not have the necessary "
            "RIGHTS to perform this procedure.\n"
            "4.  You may be attempting to create a file with an embedded space and the operating "
            "system does not allow files to contain spaces.",
        Icon::Stop);
}

void tellNoLongNames() {
    asking().tell(
        "LONG FILE NAMES NOT SUPPORTED!",
        "It appears that the drive you are attempting to CREATE (or COPY, or RENAME, or DUPLICATE) "
        "a file on a drive that does NOT support LONG FILE NAMES.\n\n"
        "File names that are more than EIGHT characters long, not including the extension, are "
        "considered LONG FILE NAMES.\n\n"
        "Some operating systems, such as Novell 3.12, may not support long files.\n\n"
        "You can probably perform the intended procedure by specifying a file name with less than "
        "eight characters.",
        Icon::Stop);
}

}  // namespace

bool Create_Files_OK(const QString& lcFile, const QString& lcFile2Copy) {
    const QString stem = stemOf(lcFile);
    const QString name = QFileInfo(stem).fileName();
    const QString folder = platform::withSeparator(QFileInfo(stem).path());
    // The name itself is part of the test.
    if (!canCreate(platform::temporaryPath(folder, '_' + name + ".TMP"))) {
        const QString unique = QUuid::createUuid().toString(QUuid::Id128).left(8);
        if (name.size() > 8 && canCreate(folder + unique + ".TMP"))
            tellNoLongNames();
        else
            tellCannotCreate(lcFile);
        return false;
    }
    if (lcFile2Copy.isEmpty()) return true;

    const QString profile = tables::actualPath(memberPath(lcFile2Copy, Member::COPRO));
    if (platform::isSameFile(profile, memberPath(stem, Member::COPRO))) {
        asking().tell("FILENAME ENTER THE SAME!",
                      "The file you have selected to SAVE AS is the SAME file you are trying to "
                      "overwrite!  You cannot copy the same file over itself!");
        return false;
    }
    // A copy under the final name would spoil a client file that is there, if the rest did not follow.
    const QString copy = platform::temporaryPath(folder, ".B1");
    const bool isCopied = platform::copyFile(profile, copy);  // to be removed, even if from a CD
    QFile::remove(copy);
    if (!isCopied)
        asking().tell(
            "FILE CAN NOT BE COPIED OR DUPLICATED!",
            "The file you selected can NOT be created on the selected drive!  If the file "
            "is encrypted, it may be that you are attempting to copy or duplicate it on a "
            "drive that will not support the encryption.");
    return isCopied;
}

}  // namespace core
