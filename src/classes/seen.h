// What a control has shown, and since when. While the program is busy, a person clicks on what he sees there, and
// something else may stand in that place when his click has its turn.
#pragma once

#include <deque>

#include "classes/keyboard.h"
#include "classes/loop.h"

namespace classes {

template <class Picture>
class Seen {
   public:
    void show(Picture picture) {
        if (!pictures_.empty() && pictures_.back().picture == picture) return;
        pictures_.push_back({Keyboard::keyboard().now(), std::move(picture)});
        if (pictures_.size() > Kept) pictures_.pop_front();
    }
    // Whoever looks at something else notices a change only after some milliseconds.
    Picture atClick(quint64 untilNoticed = 0) const {
        for (auto shown = pictures_.rbegin(); shown != pictures_.rend(); ++shown)
            if (!isPressedBefore(shown->since + untilNoticed)) return shown->picture;
        return pictures_.empty() ? Picture() : pictures_.front().picture;
    }

   private:
    static constexpr std::size_t Kept = 50;  // each notch of the wheel makes one
    struct Shown {
        quint64 since;
        Picture picture;
    };
    std::deque<Shown> pictures_;
};

}  // namespace classes
