#include "housekeeping/backup/restore.h"

#include <QDir>
#include <set>

#include "core/client/client_archives.h"
#include "core/files.h"
#include "housekeeping/backup/backup_choices.h"
#include "platform/folders.h"

namespace housekeeping {

namespace {

bool isMemberOf(const QString& client, const QString& file) {
    return file.startsWith(client, Qt::CaseInsensitive) &&
           core::memberExtensions().contains(file.sliced(client.size()).toUpper());
}

bool isClientTable(const QString& path) {
    return std::ranges::any_of(core::memberTables(), [&](const auto& table) {
        return path.endsWith(table.extension, Qt::CaseInsensitive);
    });
}

QString subFolderOf(const QString& path) { return path.first(path.lastIndexOf('/') + 1); }

// What is there under the name of a sub-folder may be a link to any other folder.
bool leadsElsewhere(const QString& folder, const QString& path) {
    for (qsizetype end = path.indexOf('/'); end >= 0; end = path.indexOf('/', end + 1)) {
        const QFileInfo part(folder + path.first(end));
        if (part.isSymLink() || part.isJunction()) return true;
    }
    return false;
}

}  // namespace

Restore::Restore(const QString& archive, const QString& folder, const QString& onlyName)
    : archive_(archive), folder_(platform::withSeparator(folder)) {
    for (const platform::ZipArchive::Member& member : archive_.members()) {
        if (!onlyName.isEmpty() && !core::isNamed(member.path, subFolderOf(member.path) + onlyName))
            continue;
        if (member.path.isEmpty() || leadsElsewhere(folder_, member.path))
            outcome_.unsafe += member.name;
        else if (!core::isHidden(member.path))
            chosen_[member.place] = {member.path, member.size};
    }
    findClients();
    for (auto& [place, file] : chosen_)
        for (const QString& client : clients_)
            if (!file.isMember && core::isNamed(file.path, client)) {
                file.client = client;
                file.isMember = isMemberOf(client, file.path);
            }
}

QString Restore::stemOf(const QString& client) const {
    return folder_ + QDir::toNativeSeparators(client);
}

QStringList Restore::filesThere() const {
    std::set<QString> subFolders;
    for (const auto& [place, file] : chosen_)
        subFolders.insert(subFolderOf(file.path));
    QStringList paths;
    for (const QString& below : subFolders)
        for (const QString& name : QDir(folder_ + below).entryList(QDir::Files))
            paths += below + name;
    return paths;
}

// Tables without a profile are files like any others, but must not get among those of a client file.
void Restore::findClients() {
    const QStringList there = filesThere();
    const QStringList withProfile = core::clientFilesIn(archive_);
    for (const auto& [place, file] : chosen_) {
        const QString client = core::stemOf(file.path);
        if (!isClientTable(file.path) || clients_.contains(client, Qt::CaseInsensitive)) continue;
        // What is left of a client file counts, too.
        const bool isThere = std::ranges::any_of(
            there, [&](const QString& name) { return isMemberOf(client, name); });
        const bool isThereWhole = isThere && core::exists(stemOf(client) + ".B1");
        if (!isThereWhole && !withProfile.contains(client, Qt::CaseInsensitive)) continue;
        clients_ += client;
        if (!isThere) continue;
        replaced_ += client;
        asked_.emplace(client, stemOf(client));
    }
    clients_.sort(Qt::CaseInsensitive);
    replaced_.sort(Qt::CaseInsensitive);
}

double Restore::sizeOf(const QString& client) const {
    double size = 0;
    for (const auto& [place, file] : chosen_)
        if (file.client == client) size += double(file.size);
    return size;
}

QStringList Restore::othersNotInFolder() const {
    QStringList paths;
    for (const auto& [place, file] : chosen_)
        if (!file.isMember && !core::exists(folder_ + file.path)) paths += folder_ + file.path;
    return paths;
}

void Restore::putBack(const QString& client, const platform::Progress& progress) {
    try {
        if (client.isEmpty()) {
            outcome_.isStopped =
                !core::putBackOtherFiles(archive_, folder_, progress, [&](const auto& member) {
                    const auto file = chosen_.find(member.place);
                    return file != chosen_.end() && file->second.client.isEmpty();
                });
            return;
        }
        if (!replaced_.contains(client)) core::refuseClientFile(stemOf(client));
        if (client.contains('/')) core::makeFolder(QDir(folder_).filePath(subFolderOf(client)));
        outcome_.isStopped =
            !core::putBackClientFile(archive_, client, stemOf(client),
                                     core::NewClientFile::Others::Go, progress, asked_[client]);
        (outcome_.isStopped ? outcome_.notReached : outcome_.restored) += client;
        if (!outcome_.isStopped && core::isSelected(stemOf(client)))
            outcome_.selected = selectedAsHeIs();
    } catch (const tables::TableError& error) {
        outcome_.refused.push_back({client, error});
    }
}

Restore::Outcome Restore::run(const platform::Progress& progress) {
    const tables::NoQuestions meanwhile;
    const int wanted = int(othersNotInFolder().size());
    outcome_.othersLeft = -wanted;
    double total = 0, done = 0;
    for (const auto& [place, file] : chosen_) {
        total += double(file.size);
        outcome_.othersLeft += !file.isMember;
    }
    for (const QString& client : clients_ + QStringList{QString()}) {
        if (outcome_.isStopped) {
            if (!client.isEmpty()) outcome_.notReached += client;
            continue;
        }
        const double size = sizeOf(client);
        putBack(client, [&](double part) {
            return !progress || progress(total > 0 ? (done + part * size) / total : 1);
        });
        done += size;
    }
    const QStringList missing = othersNotInFolder();
    outcome_.othersWritten = wanted - int(missing.size());
    if (outcome_.isComplete() && !missing.isEmpty())
        outcome_.refused.push_back(
            {{}, {tables::Trouble::Failed, missing.front(), "it could not be put in its place"}});
    return std::move(outcome_);
}

}  // namespace housekeeping
