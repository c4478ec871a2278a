#pragma once

#include <QCoreApplication>
#include <QTimer>
#include <cstdlib>
#include <functional>

// Ends the process as soon as its event loop has drawn what there is to draw: with 0 if it `works`. How
// long an orderly end takes is not the question here.
inline void endWhenReady(std::function<bool()> works) {
    QTimer::singleShot(0, [works] {
        QCoreApplication::processEvents();
        std::_Exit(works() ? 0 : 1);
    });
}
