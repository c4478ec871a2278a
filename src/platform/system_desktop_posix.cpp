// By the tools that all free desktops share.
#include <QFileInfo>
#include <QMimeDatabase>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>

#include "platform/system_desktop.h"

namespace platform {

namespace {

// What a tool prints; nothing when it is missing or fails.
std::optional<QByteArray> answerOf(const QString& tool, const QStringList& arguments) {
    QProcess process;
    process.start(tool, arguments);
    if (!process.waitForFinished(3000) || process.exitCode() != 0) return {};
    return process.readAllStandardOutput().trimmed();
}

bool hasProgramFor(const QMimeType& type) {
    const QStringList types = QStringList(type.name()) + type.allAncestors();
    return std::ranges::any_of(types, [](const QString& name) {
        return !answerOf("xdg-mime", {"query", "default", name}).value_or("").isEmpty();
    });
}

struct FreeDesktop : Desktop {
    int open(const QString& fileOrAddress) override {
        const QFileInfo file(fileOrAddress);
        const bool isAddress = file.isRelative() && !QUrl(fileOrAddress).scheme().isEmpty();
        if (!isAddress) {
            if (!file.exists()) return NoSuchFile;
            if (!file.isReadable()) return NoAccess;
            if (!hasProgramFor(QMimeDatabase().mimeTypeForFile(file))) return NoProgramForIt;
        }
        const QString target = isAddress ? fileOrAddress : file.absoluteFilePath();
        return start("xdg-open", {target}, {}) ? Opened : NoProgramForIt;
    }

    void showFile(const QString& file) override {
        // The list that the file manager is given is divided by commas.
        const QString address =
            QUrl::fromLocalFile(file).toString(QUrl::FullyEncoded).replace(",", "%2C");
        const QString manager = "org.freedesktop.FileManager1";
        if (!answerOf("dbus-send", {"--session", "--print-reply", "--dest=" + manager,
                                    "/org/freedesktop/FileManager1", manager + ".ShowItems",
                                    "array:string:" + address, "string:"}))
            showFolder(QFileInfo(file).path());
    }

    void showFolder(const QString& folder) override {
        start("xdg-open", {QFileInfo(folder).absoluteFilePath()}, {});
    }

    bool start(const QString& program, const QStringList& arguments,
               const QString& workingFolder) override {
        return QProcess::startDetached(program, arguments, workingFolder);
    }

    bool isInstalled(Office program) override {
        const bool forTexts = program == Office::WordProcessor;
        const QStringList known = forTexts ? QStringList{"lowriter", "abiword", "calligrawords"}
                                           : QStringList{"localc", "gnumeric", "calligrasheets"};
        for (const QString& name : known)
            if (!QStandardPaths::findExecutable(name).isEmpty()) return true;
        const char* type = forTexts ? "application/msword" : "application/vnd.ms-excel";
        return !answerOf("xdg-mime", {"query", "default", type}).value_or("").isEmpty();
    }
};

}  // namespace

Desktop& systemDesktop() {
    static FreeDesktop desktop;
    return desktop;
}

}  // namespace platform
