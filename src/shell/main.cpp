#include <QApplication>
#include <QMainWindow>

#include "platform/end_signals.h"

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    QMainWindow window;
    window.setWindowTitle("Zorvane");
    window.resize(1024, 768);

    platform::EndSignals endSignals;
    QObject::connect(&endSignals, &platform::EndSignals::received, &window, &QWidget::close);

    window.show();
    return application.exec();
}
