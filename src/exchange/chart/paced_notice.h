// A notice that tells how far a long piece of work has come. It is drawn a few times a second, however
// many rows go by, and stands until this ends.
#pragma once

#include <QDeadlineTimer>

#include "core/asking.h"

namespace exchange {

class PacedNotice {
   public:
    PacedNotice() = default;
    PacedNotice(const PacedNotice&) = delete;
    ~PacedNotice() { core::asking().clearNotice(); }

    // The text is only made when it is shown.
    template <class MakeText>
    void say(MakeText text) {
        if (!next_.hasExpired()) return;
        core::asking().notice(text(), core::Asking::Notice::Staying);
        next_.setRemainingTime(std::chrono::milliseconds(200));
    }

   private:
    QDeadlineTimer next_;
};

}  // namespace exchange
