#include "shell/program.h"

#include <QFontDatabase>
#include <QSessionManager>

#include "classes/messages/patient_window.h"
#include "core/configuration/settings.h"
#include "platform/mail/mail.h"
#include "platform/transfer/ftp.h"
#include "shell/app_menu.h"
#include "shell/command.h"
#include "shell/error_log.h"
#include "shell/running_marker.h"
#include "shell/screens.h"
#include "shell/splash_screen.h"
#include "shell/start_up.h"
#include "shell/updates/launcher.h"
#include "shell/updates/updater_files.h"
#include "shell/window_place.h"

namespace shell {

using core::settings;

Program::Program(classes::Application& application)
    : application_(application),
      findingFonts_(QThread::create([] { QFontDatabase::families(); })),
      answering_(window_) {
    findingFonts_->start();
    nameScreens();
    platform::setWaiting(
        [] { return classes::patientWindow("Email Status", "Waiting for the mail server ..."); });
    application.unhandled = [](std::exception_ptr error) {
        runCommand([&] { std::rethrow_exception(error); });
    };
    // The system ends the program by a signal, or at the end of the session: X11 then tells it to
    // quit or just goes away, and Windows says that it is about to quit.
    connect(&endSignals_, &platform::EndSignals::received, this, &Program::endUnasked);
    application.installEventFilter(this);
    connect(&endSignals_, &platform::EndSignals::cutOff, this, &Program::shutDownAtOnce);
    connect(&application, &QCoreApplication::aboutToQuit, this, &Program::shutDownAtOnce);
    // The next session would start it without its word, and so without ALL in another configuration.
    connect(&application, &QGuiApplication::saveStateRequest, this, [](QSessionManager& session) {
        session.setRestartHint(QSessionManager::RestartNever);
    });
}

bool Program::start(Splash splash) {
    const QString word = application_.arguments().value(1);
    bool isWhole = false;
    runCommand([&] { isWhole = isProgramFolderWhole(application_.arguments().mid(1)); });
    if (!isWhole) return false;
    window_.setStarting(true);
    takeWord(word);
    setRunningMarker();
    if (splash == Splash::Shown) runCommand([] { SHOW_SPLASH_SCREEN(); });

    runCommand([&] { SYSTEM_SETUP(word); });
    restorePlace(window_);
    APP_SETUP();
    if (settings().glAutoUpd) runCommand(CHK_FOR_NEW_UPDATE_APP);
    window_.setWindowTitle(programCaption());
    if (!isTheOnlyCopy(settings().gcVerPrefix, window_)) return false;

    runCommand(logCrashes);
    window_.open();
    const auto configure = [word] { prepareConfiguration(word); };
    if (!runCommand(configure))
        beforeNextOption([this, configure] {
            configure();
            window_.followSettings();
        });
    if (!settings().glXPThemes) useClassicControls();
    runCommand(reviewErrorLog);
    window_.makeToolbar();
    window_.makePanel();
    window_.makeMenu();
    runCommand([&] { openLastFile(word); });
    window_.makePane();
    window_.setStarting(false);
    return true;
}

int Program::run() { return window_.isVisible() ? application_.exec() : 0; }

// Neither for a person nor for a server.
void Program::stopWaiting() {
    answering_.end();
    platform::mailClient().giveUp();
    platform::FtpConnection::giveUpAll();
}

void Program::endUnasked() {
    stopWaiting();
    window_.end();
}

// Screens get no time to close. Before the window is open, there is nothing to shut down.
void Program::shutDownAtOnce() {
    stopWaiting();
    if (window_.isVisible()) window_.shutDown();
}

bool Program::eventFilter(QObject*, QEvent* event) {
    const bool isToldToQuit = event->type() == QEvent::Quit && event->spontaneous();
    if (!isToldToQuit || !window_.isVisible()) return false;
    endUnasked();
    return true;
}

}  // namespace shell
