// Where a file really stands, and who may use it.
#pragma once

#include <QString>

namespace tables {

// What a link of this name leads to at last, whether that is there or not. `path` itself where it is no
// link.
QString withoutLinks(const QString& path);

// For a new file that takes the place of `old`, or comes beside it: it gets that one's group and rights,
// as far as this user may grant them, so that whoever could work on goes on.
void takeOverRights(const QString& made, const QString& old);

}  // namespace tables
