// The notice of work that may take long and cannot be stopped. After a second it says how far the work is, and
// the windows are drawn meanwhile. Keys and clicks wait.
//
//     WorkNote note(" PRINTING ... ");
//     for (int page = 1; page <= pages; ++page) note.goesOn(page, pages), print(page);
#pragma once

#include <QElapsedTimer>

#include "core/progress_note.h"

namespace classes {

class WorkNote {
   public:
    explicit WorkNote(const QString& text);

    // Call it often: it costs next to nothing when there is nothing new to draw. Without pages nothing is
    // counted.
    void goesOn(int page = 0, int pages = 0);

   private:
    const QString text_;
    const core::ProgressNote note_;
    QElapsedTimer sinceBegin_, sinceDrawing_;
};

}  // namespace classes
