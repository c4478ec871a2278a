// What the program leaves to others on the desktop: documents, addresses, folders, programs.
#pragma once

#include <QString>
#include <QStringList>

namespace platform {

// What opening answers, numbered as Windows does it; messages name the numbers.
constexpr int NothingToOpen = -1, NoSuchFile = 2, NoAccess = 5, NoProgramForIt = 31, Opened = 42;
inline bool isOpened(int result) { return result > 32; }

// The system's own, unless a test has put another one in its place (tests/support/desktop.h).
class Desktop {
   public:
    virtual ~Desktop() = default;

    virtual int open(const QString& fileOrAddress) = 0;  // with the program that belongs to it
    virtual void showFile(const QString& file) = 0;      // selected, in a window of its folder
    virtual void showFolder(const QString& folder) = 0;
    // Without waiting for it. False: it could not be started.
    virtual bool start(const QString& program, const QStringList& arguments,
                       const QString& workingFolder = {}) = 0;

    enum class Office { WordProcessor, Spreadsheet };
    virtual bool isInstalled(Office program) = 0;
};

Desktop& desktop();
Desktop* setDesktop(Desktop* other);  // not owned; answers which it was before

inline int GO_URL(const QString& tcURL) {
    return tcURL.isEmpty() ? NothingToOpen : desktop().open(tcURL);
}

}  // namespace platform
