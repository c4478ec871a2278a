#include "updater/package/package.h"

#include <QFile>
#include <QScopeGuard>
#include <QSet>

#include "core/transfer/update_lock.h"
#include "platform/folders.h"
#include "platform/programs.h"
#include "platform/transfer/signatures.h"
#include "tables/error.h"

namespace updater {

using platform::ZipArchive;

Package::Package(const QString& folder, const UpdateNames& names, const QString& publicKey)
    : names_(names) {
    const auto file = tables::File::open(folder + names.package(), tables::File::Access::Read);
    const qint64 size = file->size();
    const auto descriptor = Descriptor::read(folder + names.descriptor());
    if (descriptor && size <= LargestPackage) {
        descriptor_ = *descriptor;
        bytes_.resize(size);
        file->read(0, bytes_.data(), std::size_t(size));
    }
    if (!platform::isSigned(descriptor_.whatIsSigned(names, bytes_), descriptor_.lcSignature,
                            publicKey))
        throw Refused{"The update file does not carry a valid signature of HALVIK."};
    try {
        archive_ = std::make_unique<ZipArchive>(file->path(), bytes_);
    } catch (const tables::TableError&) {
        throw Refused{"The update file is damaged."};
    }
    checkMembers();
}

void Package::checkMembers() const {
    if (archive_->members().empty()) throw Refused{"The update file is empty."};
    QSet<QString> files, folders;
    for (const ZipArchive::Member& member : archive_->members()) {
        const QString path = member.path.toCaseFolded();
        bool isTaken = files.contains(path) || folders.contains(path);
        for (qsizetype end = path.indexOf('/'); end >= 0; end = path.indexOf('/', end + 1)) {
            isTaken |= files.contains(path.left(end));
            folders.insert(path.left(end));
        }
        files.insert(path);
        if (path.isEmpty() || member.isLink || isTaken || path.startsWith(core::UpdateFolder))
            throw Refused{"The update file holds a file that must not be installed:  " +
                          member.name.left(200)};
    }
    if (!memberNamed(*archive_, platform::programFileName(names_.lcProgPrefix)) &&
        memberNamed(*archive_, platform::foreignProgramFileName(names_.lcProgPrefix)))
        throw Refused{"The update file was made for another operating system."};
}

// Others can write these folders. A QSaveFile would follow a link that one of them has left under the name.
void Package::copyInto(const QString& folder) const {
    const QString unfinished = platform::temporaryPath(folder);
    const auto atTheEnd = qScopeGuard([&] { QFile::remove(unfinished); });
    auto copy = tables::File::create(unfinished);
    copy->write(0, bytes_.constData(), std::size_t(bytes_.size()));
    copy->flush();
    copy.reset();
    tables::renameOver(unfinished, tables::actualPath(folder + names_.package()));
    descriptor_.write(folder + names_.descriptor());
}

const ZipArchive::Member* memberNamed(const ZipArchive& archive, const QString& name) {
    for (const ZipArchive::Member& member : archive.members())
        if (member.name.compare(name, Qt::CaseInsensitive) == 0) return &member;
    return nullptr;
}

}  // namespace updater
