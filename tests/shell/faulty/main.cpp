// The program, with a fault in the File Listing, which it opens by itself. Says the title of each message
// that comes up, and presses its first button. Its word says what goes wrong, where that is no exception.
#include <QTimer>
#include <csignal>
#include <cstdio>

#include "classes/look.h"
#include "classes/messages/box.h"
#include "classes/screens.h"
#include "folders.h"
#include "platform/folders.h"
#include "shell/app_menu.h"
#include "shell/program.h"

namespace {

// Cancels, unless its word is "send".
void leaveErrorScreen() {
    classes::a_form* screen = classes::Desk::desk().top();
    if (!screen || screen->isReleased() || !screen->objectName().startsWith("ERROR")) return;
    if (QCoreApplication::arguments().value(1) != "send") return void(screen->close());
    auto* name = screen->findChild<QLineEdit*>("txtName");
    if (!name->text().isEmpty()) return;  // the mail is on its way
    for (QLineEdit* box : screen->findChildren<QLineEdit*>())
        box->setText("a@b.example");
    QTimer::singleShot(0, screen->findChild<QPushButton*>("cmdSend"), &QPushButton::click);
}

void answerMessage() {
    auto* box = qobject_cast<classes::Box*>(QApplication::activeModalWidget());
    if (!box) return leaveErrorScreen();
    std::puts(qPrintable(box->windowTitle()));
    std::fflush(stdout);
    box->press(box->windowTitle().endsWith('?') ? core::Button::Yes : core::Button::Ok);
}

void goWrong() {
    const QString word = QCoreApplication::arguments().value(1);
    if (word == "crash") std::raise(SIGSEGV);
    if (word == "exit" || word == "send") std::exit(1);  // as Qt does when the display is gone
    throw std::logic_error("a deliberate fault");
}

void listFilesWrongly(const QStringList&) {
    classes::a_form screen("FILELIST", "File Listing");
    QTimer::singleShot(0, &screen, goWrong);
    screen.run();
}

}  // namespace

int main(int argc, char** argv) {
    classes::Application application(argc, argv);
    classes::look::dress(application);
    platform::setProgramFolder(SHIPPED_DATA);
    shell::Program program(application);
    classes::nameProgram("filelist", listFilesWrongly);
    QTimer person;
    person.callOnTimeout(answerMessage);
    person.start(5);
    if (!program.start(shell::Program::Splash::LeftOut)) return 0;
    QTimer::singleShot(0, [] { shell::APP_MENU(shell::OptionCode::FileListing); });
    return program.run();
}
