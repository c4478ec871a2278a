#include "classes/messages/work_note.h"

#include <QCoreApplication>

namespace classes {

namespace {

constexpr qint64 ShortWork = 1000, BetweenPictures = 100;  // milliseconds

}  // namespace

WorkNote::WorkNote(const QString& text) : text_(text), note_(text) {
    sinceBegin_.start();
    sinceDrawing_.start();
}

// The system's request to end comes through a socket, and waits until the work is done.
void WorkNote::goesOn(int page, int pages) {
    if (!sinceDrawing_.hasExpired(BetweenPictures) || !sinceBegin_.hasExpired(ShortWork)) return;
    if (pages > 0)
        core::asking().notice(
            QString("%1 - PAGE %2 OF %3").arg(text_.trimmed()).arg(page).arg(pages),
            core::Asking::Notice::Staying);
    sinceDrawing_.start();
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents |
                                    QEventLoop::ExcludeSocketNotifiers);
}

}  // namespace classes
