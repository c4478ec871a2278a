// For tests alone, beside File::onChange: called with the file that is about to be opened or read. It
// may throw.
#pragma once

#include <QString>
#include <functional>

namespace tables {

extern std::function<void(const QString& path)> onRead;

}  // namespace tables
