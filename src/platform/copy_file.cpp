#include "platform/copy_file.h"

#include <QDateTime>
#include <QFile>
#include <QFileInfo>

#include "platform/folders.h"
#include "tables/error.h"
#include "tables/file.h"

namespace platform {

namespace {

bool fill(QFile& copy, QFile& source) {
    if (!copy.open(QFile::WriteOnly | QFile::NewOnly)) return false;
    if (copy.write(source.readAll()) != source.size() || !copy.flush()) return false;
    copy.setPermissions(source.permissions() | QFile::WriteOwner);
    copy.setFileTime(source.fileTime(QFile::FileModificationTime), QFile::FileModificationTime);
    return true;
}

}  // namespace

bool copyFile(const QString& from, const QString& to) {
    QFile source(from);
    if (!source.open(QFile::ReadOnly)) return false;
    if (isSameFile(from, to)) return true;
    // Not a QSaveFile: that one would follow a link.
    QFile copy(temporaryPath(withSeparator(QFileInfo(to).path())));
    bool isInPlace = fill(copy, source);
    copy.close();
    try {
        if (isInPlace) tables::renameOver(copy.fileName(), to);
    } catch (const tables::TableError&) {
        isInPlace = false;
    }
    if (!isInPlace) copy.remove();
    return isInPlace;
}

}  // namespace platform
