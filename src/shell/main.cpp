#include <QWindow>

#include "classes/look.h"
#include "classes/loop.h"
#include "core/settings.h"
#include "platform/end_signals.h"
#include "platform/first_instance.h"
#include "shell/answering.h"
#include "shell/command.h"
#include "shell/main_window.h"
#include "shell/screens.h"
#include "shell/start_up.h"

int main(int argc, char** argv) {
    classes::Application application(argc, argv);
    classes::look::dress(application);
    shell::nameScreens();
    const QString word = application.arguments().value(1);

    shell::MainWindow window;
    shell::Answering answering(window);
    application.unhandled = [](std::exception_ptr error) {
        shell::runCommand([&] { std::rethrow_exception(error); });
    };
    shell::runCommand([&] { shell::SYSTEM_SETUP(word); });
    window.setWindowTitle(shell::programCaption());
    window.winId();  // makes the QWindow
    bool isFirst = true;
    shell::runCommand([&] {
        isFirst = platform::FirstInstance(core::Settings::gcVerPrefix, *window.windowHandle());
    });
    if (!isFirst) return 0;

    bool isStarting = true;
    platform::EndSignals endSignals;
    QObject::connect(&endSignals, &platform::EndSignals::received, &window, [&] {
        answering.end();
        if (!isStarting) window.end();
    });

    window.open();
    shell::runCommand([&] { shell::prepareConfiguration(word); });
    window.makeToolbar();
    window.makePanel();
    window.makeMenu();
    shell::runCommand([&] { shell::openLastFile(word); });
    window.makePane();
    isStarting = false;

    if (answering.hasEnded()) window.close();
    return window.isVisible() ? application.exec() : 0;
}
