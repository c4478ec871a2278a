// Where a file really stands, and who may use it.
#pragma once

#include <QString>

namespace tables {

// What a link of this name leads to at last, whether that is there or not. `path` itself where it is no
// link.
QString withoutLinks(const QString& path);

// The file whose rights one gets that is made for `path`: the table that carries the lock of its set, since
// an older release may have left files beside it that are their maker's alone; else what stands there.
QString rightsFrom(const QString& path);

// For a file that takes the place of `old`, or comes beside it: it gets that one's group and rights, as far as
// this user may grant them, so that whoever could work on goes on. New ones get theirs from File::create().
void takeOverRights(const QString& made, const QString& old);

}  // namespace tables
