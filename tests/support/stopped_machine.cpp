#include "support/stopped_machine.h"

#include <QDir>
#include <QFileInfo>
#include <algorithm>

namespace tables {

namespace {

constexpr std::int64_t Sector = 512;

QString nameOf(const QString& path) { return QFileInfo(path).fileName(); }

void apply(QByteArray& file, std::int64_t offset, QByteArrayView bytes) {
    if (file.size() < offset + bytes.size()) file.append(offset + bytes.size() - file.size(), '\0');
    std::copy(bytes.begin(), bytes.end(), file.begin() + offset);
}

}  // namespace

Recorder::Recorder(const QString& folder) : folder_(folder) {
    const QDir dir(folder);
    for (const QString& name : dir.entryList(QDir::Files | QDir::Hidden)) {
        QFile file(dir.filePath(name));
        if (file.open(QIODevice::ReadOnly)) start_[name] = file.readAll();
    }
    File::onChange = [this](const File::Change& change) {
        changes_.push_back({change.what, nameOf(change.path), nameOf(change.from), change.offset,
                            QByteArray(change.bytes.data(), qsizetype(change.bytes.size()))});
    };
}

Recorder::~Recorder() { File::onChange = nullptr; }

QByteArray Recorder::leftOf(const Content& content, std::mt19937& random) {
    QByteArray left = content.flushed;
    std::map<std::int64_t, std::size_t> reached;  // of each sector, how many changes came to it
    const auto isThere = [&](std::int64_t sector, std::size_t change) {
        const auto [place, isNew] = reached.try_emplace(sector, 0);
        if (isNew) place->second = random() % (content.waiting.size() + 1);
        return change < place->second;
    };
    for (std::size_t i = 0; i < content.waiting.size(); ++i) {
        const Change& change = *content.waiting[i];
        if (change.what == "truncate") {
            if (isThere(-1, i)) left.resize(qsizetype(change.offset));
            continue;
        }
        const std::int64_t end = change.offset + change.bytes.size();
        for (std::int64_t from = change.offset; from < end;) {
            const std::int64_t to = std::min(end, (from / Sector + 1) * Sector);
            if (isThere(from / Sector, i))
                apply(left, from,
                      QByteArrayView(change.bytes).sliced(from - change.offset, to - from));
            from = to;
        }
    }
    return left;
}

void Recorder::stopAfter(std::size_t many, std::mt19937& random, const QString& folder) const {
    Names names;
    for (const auto& [name, bytes] : start_)
        names[name] = std::make_shared<Content>(Content{bytes, {}});
    std::vector<Names> since{names};  // the folder as it was flushed, and after each change since
    for (std::size_t i = 0; i < many; ++i) {
        const Change& change = changes_[i];
        if (change.what == "flush folder") {
            since = {names};
            continue;
        }
        if (change.what == "write" || change.what == "truncate") {
            names.at(change.name)->waiting.push_back(&change);
            continue;
        }
        if (change.what == "flush") {
            Content& content = *names.at(change.name);
            for (const Change* waiting : content.waiting) {
                if (waiting->what == "truncate")
                    content.flushed.resize(qsizetype(waiting->offset));
                else
                    apply(content.flushed, waiting->offset, waiting->bytes);
            }
            content.waiting.clear();
            continue;
        }
        if (change.what == "create") names[change.name] = std::make_shared<Content>();
        if (change.what == "remove") names.erase(change.name);
        if (change.what == "rename") {
            names[change.name] = names.at(change.from);
            names.erase(change.from);
        }
        since.push_back(names);
    }

    QDir(folder).removeRecursively();
    QDir().mkpath(folder);
    for (const auto& [name, content] : since[random() % since.size()]) {
        QFile file(folder + '/' + name);
        if (!file.open(QIODevice::WriteOnly)) throw std::runtime_error("no room for a test");
        file.write(leftOf(*content, random));
    }
}

}  // namespace tables
