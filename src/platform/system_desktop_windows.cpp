#include <windows.h>
// It needs the one above.
#include <objbase.h>
#include <shellapi.h>

#include <QDir>
#include <QProcess>

#include "platform/system_desktop.h"

namespace platform {

namespace {

int execute(const QString& target, const QString& parameters = {}) {
    const std::wstring folder = QDir::toNativeSeparators(QDir::tempPath()).toStdWString();
    const HINSTANCE result =
        ShellExecuteW(GetActiveWindow(), L"open", target.toStdWString().c_str(),
                      parameters.toStdWString().c_str(), folder.c_str(), SW_SHOWNORMAL);
    return int(std::min<INT_PTR>(reinterpret_cast<INT_PTR>(result), Opened));
}

// Explorer goes astray at a comma or a blank.
QString quoted(const QString& path) { return '"' + QDir::toNativeSeparators(path) + '"'; }

struct WindowsDesktop : Desktop {
    int open(const QString& fileOrAddress) override { return execute(fileOrAddress); }
    void showFile(const QString& file) override {
        execute("explorer.exe", "/n, /select, " + quoted(file));
    }
    void showFolder(const QString& folder) override {
        execute("explorer.exe", "/n, /root, " + quoted(QDir::cleanPath(folder)));
    }
    bool start(const QString& program, const QStringList& arguments,
               const QString& workingFolder) override {
        return QProcess::startDetached(program, arguments, workingFolder);
    }
    bool isInstalled(Office program) override {
        CLSID found;
        return SUCCEEDED(CLSIDFromProgID(
            program == Office::WordProcessor ? L"Word.Application" : L"Excel.Application", &found));
    }
};

}  // namespace

Desktop& systemDesktop() {
    static WindowsDesktop desktop;
    return desktop;
}

}  // namespace platform
