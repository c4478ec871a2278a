#include "housekeeping/backup/restore.h"

#include <QDir>

#include "core/client/client_archives.h"
#include "core/files.h"
#include "platform/folders.h"

namespace housekeeping {

namespace {

// ABC of ABC.B1 and of ABC.2024.XLSX; empty in a sub-folder.
QString clientNameOf(const QString& path) {
    return path.contains('/') ? QString() : path.section('.', 0, 0);
}

bool isMemberOf(const QString& client, const QString& file) {
    return file.startsWith(client, Qt::CaseInsensitive) &&
           core::memberExtensions().contains(file.sliced(client.size()).toUpper());
}

}  // namespace

Restore::Restore(const QString& archive, const QString& folder, const QString& onlyName)
    : archive_(archive), folder_(platform::withSeparator(folder)), onlyName_(onlyName) {
    const auto isWanted = [&](const QString& path) {
        return onlyName.isEmpty() || clientNameOf(path).compare(onlyName, Qt::CaseInsensitive) == 0;
    };
    for (const QString& client : core::clientFilesIn(archive_))
        if (isWanted(client) && !clients_.contains(client, Qt::CaseInsensitive)) clients_ += client;
    clients_.sort(Qt::CaseInsensitive);

    for (const platform::ZipArchive::Member& member : archive_.members()) {
        if (member.path.isEmpty()) {
            if (onlyName.isEmpty()) outcome_.unsafe += member.name;
        } else if (isWanted(member.path)) {
            const auto owner = std::ranges::find_if(clients_, [&](const QString& client) {
                return core::isNamed(member.path, client);
            });
            const QString client = owner == clients_.end() ? QString() : *owner;
            chosen_.push_back({member.path, client, member.size,
                               !client.isEmpty() && isMemberOf(client, member.path)});
        }
    }
    // What is left of a client file counts, too.
    const QStringList there = QDir(folder_).entryList(QDir::Files);
    for (const QString& client : clients_)
        if (std::ranges::any_of(there, [&](const QString& file) { return isMemberOf(client, file); }))
            replaced_ += client;
}

double Restore::sizeOf(const QString& client) const {
    double size = 0;
    for (const Chosen& file : chosen_)
        if (file.client == client) size += double(file.size);
    return size;
}

int Restore::othersInFolder() const {
    return int(std::ranges::count_if(chosen_, [&](const Chosen& file) {
        return !file.isMember && core::exists(folder_ + file.path);
    }));
}

void Restore::putBack(const QString& client, const platform::Progress& progress) {
    try {
        if (client.isEmpty()) {
            outcome_.isStopped = !core::putBackOtherFiles(archive_, folder_, progress, onlyName_);
            return;
        }
        if (!replaced_.contains(client)) core::refuseClientFile(stemOf(client));
        outcome_.isStopped = !core::putBackClientFile(archive_, client, stemOf(client),
                                                      core::NewClientFile::Others::Go, progress);
        (outcome_.isStopped ? outcome_.notReached : outcome_.restored) += client;
    } catch (const tables::TableError& error) {
        outcome_.refused.push_back({client, error});
    }
}

Restore::Outcome Restore::run(const platform::Progress& progress) {
    const tables::NoQuestions meanwhile;
    outcome_.othersLeft = othersInFolder();
    double total = 0, done = 0;
    for (const Chosen& file : chosen_)
        total += double(file.size);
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
    outcome_.othersWritten = othersInFolder() - outcome_.othersLeft;
    return std::move(outcome_);
}

}  // namespace housekeeping
