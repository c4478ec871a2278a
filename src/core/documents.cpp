#include "core/documents.h"

#include <QDir>
#include <QFileInfo>

#include "core/asking.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/desktop.h"
#include "platform/folders.h"

namespace core {

void openDocument(const QString& file) { tellIfNotOpened(file, platform::GO_URL(file)); }

void tellIfNotOpened(const QString& file, int result) {
    if (result > platform::NoProgramForIt) return;
    if (result == platform::NoProgramForIt) {
        asking().tell("NO DEFAULT APPLICATION",
                      "No application is associated with this type of file.  Click OK to show the "
                      "file location in Windows Explorer.  You can double click the file and "
                      "Windows will prompt you to choose an application for the file.",
                      Icon::None);
    } else {
        asking().tell("FILE COULD NOT BE OPENED",
                      QString("The document could not be opened because an error occured.  Check "
                              "to make sure the file is valid.\n\nError Code: %1\n\nClick OK to "
                              "show the file location in Windows Explorer.")
                          .arg(result, 10),
                      Icon::None);
    }
    platform::desktop().showFile(file);
}

void showLocation(const QString& file) {
    if (exists(file)) return platform::desktop().showFile(file);

    const QString folder = QFileInfo(file).path();
    const bool hasFolder = !file.isEmpty() && QFileInfo(folder).isDir();
    QString text =
        "The file could not be found.  It may have been moved or deleted.  You should search for "
        "the file in Windows, or restore a backup.";
    if (hasFolder) text += "  Click OK to open the original file location.";
    asking().tell("FILE NOT FOUND", text, Icon::None);
    if (hasFolder) platform::desktop().showFolder(folder);
}

QString folderToBeginIn(const QString& folder) {
    return platform::withSeparator(
        QFileInfo(folder).isDir() ? folder : QDir::toNativeSeparators(QDir::currentPath()));
}

bool acceptsDocumentPath(const QString& path) {
    constexpr int LongestPath = 120;
    if (storedPath(path).size() <= LongestPath) return true;
    asking().tell("FILENAME AND PATH TOO LONG",
                  "The path and filename cannot exceed 120 characters!\nMove to a different folder "
                  "or shorten the filename and re-select the supporting document file.",
                  Icon::Stop);
    return false;
}

}  // namespace core
