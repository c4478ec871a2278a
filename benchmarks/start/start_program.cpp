// The program as main() starts it, without the splash.
#include <QMenuBar>

#include "classes/look.h"
#include "core/client/selected_client.h"
#include "platform/folders.h"
#include "ready.h"
#include "shell/program.h"

int main(int argc, char** argv) {
    classes::Application application(argc, argv);
    classes::look::dress(application);
    platform::setProgramFolder(SHIPPED_DATA);
    shell::Program program(application);
    if (!program.start(shell::Program::Splash::LeftOut)) return 1;
    endWhenReady([] {
        const QMenuBar* menu = shell::MainWindow::main().menuBar();
        return menu->isVisible() && menu->isEnabled() && core::selectedClient().glFileSelected;
    });
    program.run();
    return 1;
}
