// Asks for one file, a client's or a backup archive.
#pragma once

#include <QString>

namespace lookups {

enum class FileType { B1, ZIP };

struct FileToSelect {
    QString title;
    QString lcSelectDir = {};  // to begin in
    FileType type = FileType::B1;
    bool isForSaving = false;
};

// The chosen path, lcFileSelected, which need not exist; empty when the person has cancelled. On systems
// where letter case does not count it comes in capitals.
QString SELECT(const FileToSelect& file);

}  // namespace lookups
