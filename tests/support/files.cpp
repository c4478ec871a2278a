#include "support/files.h"

#include <QDir>
#include <QFile>
#include <stdexcept>

void writeFile(const QString& path, const QByteArray& bytes) {
    QFile file(path);
    if (!file.open(QFile::WriteOnly) || file.write(bytes) != bytes.size())
        throw std::runtime_error("no room for a test");
}

QByteArray readFile(const QString& path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : "(missing)";
}

Content contentOf(const QString& folder) {
    Content content;
    const QDir dir(folder);
    for (const QString& name : dir.entryList(QDir::Files | QDir::Hidden))
        content[name] = readFile(dir.filePath(name));
    return content;
}

void restore(const QString& folder, const Content& content) {
    QDir dir(folder);
    for (const QString& name : dir.entryList(QDir::Files | QDir::Hidden))
        if (!content.contains(name)) dir.remove(name);
    // Writing over a file waits for the disk, and most are as they were.
    for (const auto& [name, bytes] : content)
        if (readFile(dir.filePath(name)) != bytes) writeFile(dir.filePath(name), bytes);
}
