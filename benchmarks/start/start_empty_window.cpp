// The least that a Qt program with a window does.
#include <QApplication>
#include <QMainWindow>
#include <QWindow>

#include "ready.h"

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    QMainWindow window;
    window.showMaximized();
    while (!window.windowHandle()->isExposed())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    endWhenReady([&] { return window.isVisible(); });
    application.exec();
    return 1;
}
