#include "core/transfer/update_lock.h"

#include <QFile>
#include <QThread>

#include "tables/error.h"

namespace core {

namespace {

QString lockPathIn(const QString& programFolder) { return programFolder + UpdateFolder + ".lock"; }

}  // namespace

UpdateLock::UpdateLock(const QString& programFolder) {
    using tables::File;
    const QString path = lockPathIn(programFolder);
    // A program that starts looks at it for a moment, and another updater may just make or remove it.
    for (int triesLeft = 10; !file_; --triesLeft) {
        try {
            file_ = QFile::exists(path)
                        ? File::open(path, File::Access::ReadWrite, File::Sharing::Exclusive)
                        : File::create(path);
        } catch (const tables::TableError& error) {
            if (triesLeft == 0 || error.trouble == tables::Trouble::Denied) throw;
            QThread::msleep(10);
        }
    }
}

// While it is still held, where the system allows that; where it doesn't, nobody removes another's.
UpdateLock::~UpdateLock() {
    const QString path = file_->path();
    if (QFile::remove(path)) return;
    file_.reset();
    QFile::remove(path);
}

bool UpdateLock::isHeld(const QString& programFolder) {
    try {
        const QString path = lockPathIn(programFolder);
        if (QFile::exists(path)) tables::File::open(path, tables::File::Access::Read);
        return false;
    } catch (const tables::TableError& error) {
        return error.trouble == tables::Trouble::InUse;
    }
}

bool isUpdateCutShort(const QString& programFolder) {
    return QFile::exists(programFolder + NoteToFinish) || QFile::exists(programFolder + NoteToUndo);
}

}  // namespace core
