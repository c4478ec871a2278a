#include <windows.h>

#include "platform/folder_listing.h"
#include "platform/folders.h"

namespace platform {

FolderListing listFolder(const QString& folder) {
    using enum FolderListing::Outcome;
    WIN32_FIND_DATAW entry;
    const HANDLE search =
        FindFirstFileExW((withSeparator(folder) + '*').toStdWString().c_str(), FindExInfoBasic,
                         &entry, FindExSearchNameMatch, nullptr, FIND_FIRST_EX_LARGE_FETCH);
    if (search == INVALID_HANDLE_VALUE)  // an empty drive has not even "."
        return {GetLastError() == ERROR_FILE_NOT_FOUND ? Listed : NotAccessible};

    FolderListing listing{Listed};
    do {
        const QString name = QString::fromWCharArray(entry.cFileName);
        const DWORD marks = entry.dwFileAttributes;
        const bool isFolder = marks & FILE_ATTRIBUTE_DIRECTORY;
        // Folders that are kept in a cloud are reparse points too, but stand for no other one.
        const bool isLink =
            (marks & FILE_ATTRIBUTE_REPARSE_POINT) && IsReparseTagNameSurrogate(entry.dwReserved0);
        const bool isHidden = (marks & (FILE_ATTRIBUTE_HIDDEN | FILE_ATTRIBUTE_SYSTEM)) &&
                              !(isFolder && name.startsWith('.'));
        if (name != "." && name != ".." && !isHidden && !(isFolder && isLink))
            listing.entries.push_back({name, isFolder});
    } while (FindNextFileW(search, &entry));
    FindClose(search);
    return listing;
}

}  // namespace platform
