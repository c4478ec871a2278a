// What the file listing knows of client files on the disk: which ones lie in a folder, and what their
// profile and chart say. Nothing here asks, waits for a colleague or changes a file.
#pragma once

#include <QHash>
#include <QStringList>
#include <optional>
#include <vector>

#include "tables/value.h"
#include "tables/wall_clock.h"

namespace clientfiles {

QString GET_VERSION(int recordSize);  // of a profile: the release that wrote it
QString GET_ENTITY(const QString& code);

// The names of the profiles in a folder, "ABC.B1", as they stand there. Nothing when the folder cannot
// be reached, which is not the same as an empty one.
std::optional<QStringList> profilesIn(const QString& folder);

// Finds files whatever the letters of their names, and reads no folder more than once for that.
class FileFinder {
   public:
    // Nothing when there is no such file.
    std::optional<tables::WallClock> lastWrite(const QString& path);
    bool exists(const QString& path) { return lastWrite(path).has_value(); }

   private:
    QHash<QString, QHash<QString, QString>> folders_;  // their files by their folded names
};

struct FileFacts {
    enum class Part {
        Read,
        Missing,
        Damaged,
        OutOfReach,  // in use, or not allowed: nothing is known of it
    };
    using Values = std::vector<std::pair<QByteArray, tables::Value>>;  // by the list's fields

    static FileFacts ofProfile(const QString& stem);
    static FileFacts ofChart(const QString& stem);

    Part state = Part::Read;
    Values values;
};

}  // namespace clientfiles
