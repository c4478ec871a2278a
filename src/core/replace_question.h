#pragma once

#include "core/asking.h"
#include "core/files.h"

namespace core {

// There is no such file, or the person agrees. For a name that he has not typed like this himself.
inline bool mayReplace(const QString& file) {
    return !exists(file) ||
           asking().agree("REPLACE FILE?", file + "\n\nalready exists.  Do you want to replace it?",
                          Button::No);
}

}  // namespace core
