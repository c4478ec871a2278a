#include "shell/app_menu.h"

#include "core/client/selection.h"
#include "shell/command.h"
#include "shell/follow_client.h"
#include "shell/main_window.h"

namespace shell {

namespace {

std::function<void()> waitingStep;

void takeWaitingStep() {
    if (const auto step = std::exchange(waitingStep, nullptr); step && !runCommand(step))
        beforeNextOption(step);
}

// The profile is not taken over under an open screen; and a reset compares the year end that the person has seen
// with the present one.
void followProfileFor(OptionCode option) {
    if (MainWindow::main().isBusy()) return;
    if (option != OptionCode::ResetForNewYear) followClient();
    if (option != OptionCode::ClientInformation) core::followCheckout();  // which tells it itself
}

void runAlone(MainWindow& window, const std::function<void()>& command, const QString& what) {
    window.beginOption();
    if (!runCommand(command, what))
        while (classes::takeQueuedOption()) {
        }
    window.endOption();
    showClient();
}

}  // namespace

void runAsOption(const std::function<void()>& command, const QString& what) {
    MainWindow& window = MainWindow::main();
    if (window.isBusy()) {  // help or calculator, from within another command
        runCommand(command, what);
        return;
    }
    runAlone(window, command, what);
    while (const auto next = classes::takeQueuedOption()) {
        followProfileFor(*next);
        runAlone(
            window, [&] { runOption(*next); }, optionCommand(*next));
    }
}

void beforeNextOption(std::function<void()> step) { waitingStep = std::move(step); }

void APP_MENU(OptionCode lcMMOption) {
    if (lcMMOption == OptionCode::Exit) return void(MainWindow::main().close());
    if (!MainWindow::main().isBusy()) takeWaitingStep();
    followProfileFor(lcMMOption);
    runAsOption([=] { runOption(lcMMOption); }, optionCommand(lcMMOption));
}

void runOptionCommand(const QString& command) {
    if (const auto code = codeOfCommand(command)) APP_MENU(*code);
}

}  // namespace shell
