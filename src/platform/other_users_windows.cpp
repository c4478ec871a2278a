#include <windows.h>

#include <QScopeGuard>
#include <QUuid>

#include "platform/other_users.h"

namespace platform {

namespace {

const wchar_t* wide(const QString& text) { return reinterpret_cast<const wchar_t*>(text.utf16()); }

bool replaceFile(const QString& folder, const QString& name, const QByteArray& bytes) {
    const QString aside = folder + ".~" + QUuid::createUuid().toString(QUuid::Id128);
    const HANDLE file = CreateFileW(wide(aside), GENERIC_WRITE, 0, nullptr, CREATE_NEW,
                                    FILE_FLAG_OPEN_REPARSE_POINT, nullptr);
    if (file == INVALID_HANDLE_VALUE) return false;
    DWORD written = 0;
    bool isDone = WriteFile(file, bytes.constData(), DWORD(bytes.size()), &written, nullptr) &&
                  written == DWORD(bytes.size()) && FlushFileBuffers(file);
    CloseHandle(file);
    isDone = isDone && MoveFileExW(wide(aside), wide(folder + name), MOVEFILE_REPLACE_EXISTING);
    if (!isDone) DeleteFileW(wide(aside));
    return isDone;
}

}  // namespace

// What is made there inherits the rights of the profile's owner.
bool putIntoProfile(const QString& profile, const QStringList& steps, const QByteArray& bytes) {
    if (steps.size() == 1) return replaceFile(profile, steps.first(), bytes);
    const QString next = profile + steps.first();
    CreateDirectoryW(wide(next), nullptr);
    // While it is held like this, nobody can exchange it for a link.
    const HANDLE held = CreateFileW(
        wide(next), FILE_LIST_DIRECTORY, FILE_SHARE_READ | FILE_SHARE_WRITE, nullptr, OPEN_EXISTING,
        FILE_FLAG_BACKUP_SEMANTICS | FILE_FLAG_OPEN_REPARSE_POINT, nullptr);
    if (held == INVALID_HANDLE_VALUE) return false;
    const auto atTheEnd = qScopeGuard([&] { CloseHandle(held); });
    BY_HANDLE_FILE_INFORMATION facts;
    return GetFileInformationByHandle(held, &facts) &&
           !(facts.dwFileAttributes & FILE_ATTRIBUTE_REPARSE_POINT) &&
           putIntoProfile(next + '\\', steps.mid(1), bytes);
}

QStringList homesOfAccounts() { return {}; }

}  // namespace platform
