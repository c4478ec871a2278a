#include "platform/copy_file.h"

#include <QDateTime>
#include <QFile>
#include <QSaveFile>

#include "platform/folders.h"

namespace platform {

bool copyFile(const QString& from, const QString& to) {
    QFile source(from);
    if (!source.open(QFile::ReadOnly)) return false;
    if (isSameFile(from, to)) return true;
    QSaveFile copy(to);
    if (!copy.open(QFile::WriteOnly)) return false;
    if (copy.write(source.readAll()) != source.size() || !copy.flush()) return false;
    copy.setPermissions(source.permissions() | QFile::WriteOwner);
    copy.setFileTime(source.fileTime(QFile::FileModificationTime), QFile::FileModificationTime);
    return copy.commit();
}

}  // namespace platform
