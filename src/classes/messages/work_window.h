// A window with a title, a bar and Cancel, for long work that may be stopped. It stands while it lives,
// and nothing else takes a key or a click meanwhile.
//
//     WorkWindow window("Zorvane Backup Status");
//     const bool isPacked = core::packFiles(archive, files, window.progress());
//
// Let it go before the outcome is told.
#pragma once

#include <QDialog>
#include <QElapsedTimer>

#include "platform/transfer/zip.h"

class QLabel;
class QProgressBar;
class QPushButton;

namespace classes {

class WorkWindow : public QDialog {
   public:
    explicit WorkWindow(const QString& title, const QString& text = {});

    void say(const QString& text);  // above the bar
    // Moves the bar, from 0 to 1 (below 0: it only moves), and listens for Cancel, Esc and the close
    // box. Answers whether to go on. Call it often: it costs next to nothing when there is nothing new to
    // draw. 1 is the point of no return: Cancel is disabled from then on.
    bool goesOn(double done);
    platform::Progress progress();  // the same, for those who know no windows

    void reject() override;

   private:
    void listen();

    QLabel* const lblWork;
    QProgressBar* const barWork;
    QPushButton* const cmdCancel;
    QElapsedTimer sinceListening_;
    bool isStopped_ = false;
};

}  // namespace classes
