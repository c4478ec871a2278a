// The system asking the program to end: a shutdown, a logout, or somebody with `kill`.
#pragma once

#include <QObject>

namespace platform {

// Tells of it in the event loop, where everything may be done that a click may do. From its
// construction on, such a request no longer ends the process by itself. One object per program.
//
// On Windows there is nothing to catch: Qt tells of the session's end by aboutToQuit.
class EndSignals : public QObject {
    Q_OBJECT

   public:
    explicit EndSignals(QObject* parent = nullptr);
    ~EndSignals() override;

   signals:
    void received();
    // The display has gone with the session, and Qt ends the process as soon as this has come back.
    void cutOff();
};

}  // namespace platform
