#include "core/documents.h"

#include <QDir>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QRegularExpression>
#include <QSet>

#include "core/asking.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/desktop.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace core {

namespace {

// Of two letters at least: one is a drive.
QString schemeOf(const QString& address) {
    static const QRegularExpression scheme(R"(\A([a-z][a-z0-9+.-]+):)",
                                           QRegularExpression::CaseInsensitiveOption);
    return scheme.match(address).captured(1).toLower();
}

bool isRun(const QString& file) {
    static const QSet<QString> ofWindows = {
        "appref-ms", "application", "bat",  "chm", "cmd", "com", "cpl", "exe", "gadget",
        "hta",       "inf",         "jar",  "js",  "jse", "lnk", "msc", "msi", "msp",
        "pif",       "ps1",         "psm1", "reg", "scf", "scr", "sct", "url", "vb",
        "vbe",       "vbs",         "wsc",  "wsf", "wsh", "xll"};
    if (ofWindows.contains(QFileInfo(file).suffix().toLower())) return true;
    const QMimeType type = QMimeDatabase().mimeTypeForFile(tables::actualPath(file));
    for (const char* program : {"application/x-executable", "application/x-sharedlib",
                                "application/x-desktop", "application/vnd.appimage"})
        if (type.inherits(program)) return true;
    return false;
}

bool isToBeOpened(const QString& file) {
    static const QStringList harmless = {"", "http", "https", "mailto"};
    const QString scheme = schemeOf(file);
    if (!harmless.contains(scheme))
        return asking().agree("OPEN ADDRESS?",
                              "The document is neither a file nor a web page:\n\n" + file +
                                  "\n\nDo you wish to open it?",
                              Button::No);
    return !scheme.isEmpty() || !isRun(file) ||
           asking().agree("RUN PROGRAM?",
                          "The document is a program or a script, which can change files on your "
                          "computer:\n\n" +
                              file + "\n\nDo you wish to run it?",
                          Button::No);
}

}  // namespace

void openDocument(const QString& file) {
    if (isToBeOpened(file)) tellIfNotOpened(file, platform::GO_URL(file));
}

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
