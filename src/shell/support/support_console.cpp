#include "shell/support/support_console.h"

#include <QFontDatabase>
#include <QKeyEvent>
#include <QScrollBar>

#include "classes/fields.h"
#include "core/asking.h"
#include "shell/support/console_commands.h"

namespace shell {

using namespace classes;

namespace {

void askForCommand() {
    core::asking().notice(" ENTER A VALID COMMAND, HELP FOR A LIST OF THEM, OR EXIT TO STOP ",
                          core::Asking::Notice::Staying);
}

}  // namespace

SupportConsole::SupportConsole()
    : a_form("SUPPORT_CONSOLE", "Special Support Services"),
      edtOutput(new a_editbox("edtOutput")),
      txtCommand(new a_textbox("txtCommand")) {
    QFont type = QFontDatabase::systemFont(QFontDatabase::FixedFont);
    type.setPointSize(font().pointSize());
    type.setStyleHint(QFont::TypeWriter);
    edtOutput->setFont(type);
    edtOutput->setReadOnly(true);
    edtOutput->setFocusPolicy(Qt::ClickFocus);
    edtOutput->setMinimumSize(fontMetrics().averageCharWidth() * 140, fontMetrics().height() * 26);
    txtCommand->setFont(type);
    txtCommand->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);

    auto* fields = new Fields;
    fields->add("COMMAND: ", txtCommand);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(edtOutput, 1);
    lines->addLayout(fields);
}

SupportConsole::~SupportConsole() { core::asking().clearNotice(); }

void SupportConsole::shown() { askForCommand(); }

void SupportConsole::keyPressEvent(QKeyEvent* event) {
    switch (event->key()) {
        case Qt::Key_Return:
        case Qt::Key_Enter:
            return enter();
        case Qt::Key_PageUp:
            return edtOutput->verticalScrollBar()->triggerAction(QScrollBar::SliderPageStepSub);
        case Qt::Key_PageDown:
            return edtOutput->verticalScrollBar()->triggerAction(QScrollBar::SliderPageStepAdd);
        default:
            a_form::keyPressEvent(event);
    }
}

void SupportConsole::enter() {
    const QString line = txtCommand->text();
    txtCommand->setFocus();
    if (txtCommand->isEmpty()) return;
    if (isConsoleExit(line)) return release();
    txtCommand->setText({});
    core::asking().clearNotice();
    QStringList answer;
    {
        const Hidden hidden(*this);
        answer = runConsoleLine(line);
    }
    edtOutput->appendPlainText((answer << "Last command: " + line).join('\n') + '\n');
    edtOutput->verticalScrollBar()->triggerAction(QScrollBar::SliderToMaximum);
    askForCommand();
}

}  // namespace shell
