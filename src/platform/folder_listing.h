// What a folder holds, for a search through very many of them. May be used from any thread.
#pragma once

#include <QString>
#include <vector>

namespace platform {

struct FolderListing {
    enum class Outcome {
        Listed,
        NotAccessible,
        Virtual,  // the system's picture of its processes or devices: nobody keeps files there
    };
    struct Entry {
        QString name;
        bool isFolder;
    };

    Outcome outcome;
    std::vector<Entry> entries = {};  // in the system's order
};

// Without links to folders, and without what the system hides. A full stop at the beginning of its name
// hides no folder.
FolderListing listFolder(const QString& folder);

}  // namespace platform
