// A notice that says what the program is busy with. It stands in the corner while it lives.
#pragma once

#include "core/asking.h"

namespace core {

struct ProgressNote {
    explicit ProgressNote(const QString& text) { asking().notice(text, Asking::Notice::Staying); }
    ~ProgressNote() { asking().clearNotice(); }
    ProgressNote(const ProgressNote&) = delete;
};

}  // namespace core
