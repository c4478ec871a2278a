#include "shell/tools/startup.h"

#include <QScopeGuard>

#include "classes/own_window.h"
#include "core/asking.h"
#include "core/configuration/configuration.h"
#include "core/files.h"
#include "platform/folders.h"
#include "shell/error_log.h"
#include "shell/main_window.h"
#include "shell/splash_screen.h"
#include "shell/start_up.h"
#include "shell/updates/updater_files.h"
#include "shell/window_place.h"
#include "tables/file.h"

namespace shell {

namespace {

void showModelSplash(const NewApplication& application) {
    QWidget& window = *classes::Desk::desk().window();
    window.hide();
    const auto afterwards = qScopeGuard([&] { window.show(); });
    SHOW_SPLASH_SCREEN({}, SPREADTEXT(application.name), application.version);
}

bool hasOwnPrefix(const NewApplication& application) {
    if (application.gcVerPrefix != NewApplication().gcVerPrefix) return true;
    core::asking().tell(
        "gcVerPrefix NOT SET!",
        "You have NOT changed the gcVerPrefix variable to the correct application "
        "prefix!\n\nThis is set in the SYSTEM_SETUP procedure in the startup PRG file.",
        core::Icon::Stop);
    return false;
}

}  // namespace

bool startup(const NewApplication& application) {
    showModelSplash(application);
    classes::abandonIfEnded();
    if (!hasOwnPrefix(application)) return false;

    MainWindow& window = MainWindow::main();
    takeWord({});
    setUpIn(platform::systemFolder(application.gcVerPrefix, platform::For::User));
    restorePlace(window, Displays::Primary);
    APP_SETUP();
    if (core::settings().glAutoUpd) CHK_FOR_NEW_UPDATE_APP();
    window.setWindowTitle(programCaption(application.name, application.version));
    if (const QString icon = tables::actualPath(platform::programFolder() + "APP.ICO");
        core::exists(icon))
        window.setWindowIcon(QIcon(icon));
    if (!isTheOnlyCopy(application.gcVerPrefix, window)) return false;

    core::MAKE_CFG();
    reviewErrorLog();
    window.makeMenu();
    return true;
}

}  // namespace shell
