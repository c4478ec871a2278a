// What becomes of the path of a supporting document when documents have moved. Client files travel between
// systems, so both \ and / divide a path.
#pragma once

#include <QStringList>

namespace reports {

QString folderOfDocument(const QString& path);  // without the separator at its end
QString nameOfDocument(const QString& path);
bool isSameFolder(const QString& folder, const QString& other);  // letter case counts

// The first "2" may begin a year from 2000 to 2150; then that year is raised wherever it stands.
QString increment_year(const QString& path);

// Puts one folder in the place of another, which is found whatever its letter case.
struct FolderReplacement {
    // On Windows the old folder may stand anywhere in a path, and the new one takes its letter case.
    // Elsewhere that would break the link: it has to begin the path, and the new one is written as it is.
    enum class System { Windows, Other };
    static System thisSystem();

    QString oldFolder, newFolder;
    System system = thisSystem();

    bool selects(
        const QString& path) const;         // also where the old folder only begins another's name
    QString of(const QString& path) const;  // those stay as they are
};

// Says that one path is replaced by the other, and asks for the other documents where `ofFolder`, the
// missing ones of its folder, has more than this one. It lists as many as a message has room for.
QString relinkingText(const QString& oldPath, const QString& chosen, const QStringList& ofFolder);

}  // namespace reports
