// For tests and benchmarks alone, beside File::onChange.
#pragma once

#include <QString>
#include <functional>

namespace tables {

// With the file that is about to be opened or read. It may throw.
extern std::function<void(const QString& path)> onRead;
// Before a lock is set or given back, and before the file system is asked for a size, a time or a name.
extern std::function<void()> onInquiry;

inline void noteInquiry() {
    if (onInquiry) onInquiry();
}

}  // namespace tables
