#include "classes/own_window.h"

#include <QDialog>
#include <QTimer>

#include "classes/desk.h"
#include "classes/messages/windows.h"
#include "core/errors.h"

namespace classes {

QWidget* windowInFront() {
    QWidget* const modal = QApplication::activeModalWidget();
    return modal ? modal : Desk::desk().window();
}

bool waitFor(QDialog& window) {
    abandonIfEnded();
    Loop loop;
    QTimer::singleShot(0, &window, [&] {
        window.exec();
        loop.end();
    });
    loop.run();
    abandonIfEnded();
    return window.result() == QDialog::Accepted;
}

void abandonIfEnded() {
    const auto* windows = dynamic_cast<const Windows*>(&core::asking());
    if (windows && windows->hasEnded()) throw core::Abandoned();
}

}  // namespace classes
