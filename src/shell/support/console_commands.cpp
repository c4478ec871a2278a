#include "shell/support/console_commands.h"

#include <QRegularExpression>

#include "classes/own_window.h"
#include "classes/screens.h"
#include "core/client/selected_client.h"
#include "shell/command.h"
#include "shell/follow_client.h"
#include "shell/options.h"
#include "shell/support/looking_inside.h"

namespace shell {

using classes::Arguments;
using classes::BadArguments;

namespace {

constexpr int UsualRows = 20, MostRows = 1000;

QStringList consoleHelp() {
    return {"Names for DO:  " + classes::allNames().join(", "),
            "",
            "TABLES                          the tables that are open",
            "STRUCTURE table                 its fields and tags",
            "ROWS table [WITH first, count]  its records",
            "SETTING [name]                  a setting, or all of them",
            "DO name [WITH a, b]             opens a screen, or runs a program",
            "HELP",
            "EXIT",
            "",
            "A table is CONFIG, one of the selected client (COPRO, COA, LUPS, CTH, CTD, JTH, JTD, "
            "JRLS, ACCLOSE), or a file.",
            "A text with commas stands between quotation marks; .T. is true and .F. false."};
}

// Divided by commas; what stands between quotation marks is taken as it is.
Arguments argumentsIn(const QString& text) {
    static const QRegularExpression one(
        R"re(\G\s*(?:"([^"]*)"|'([^']*)'|([^,"'\s][^,]*?|))\s*(,|\z))re");
    Arguments arguments;
    for (qsizetype from = 0;;) {
        const QRegularExpressionMatch match = one.match(text, from);
        if (!match.hasMatch()) throw BadArguments("A quotation mark or a comma is missing.");
        arguments += match.captured(1) + match.captured(2) + match.captured(3);
        if (match.captured(4).isEmpty()) return arguments;
        from = match.capturedEnd();
    }
}

// "name WITH a, b"
struct Call {
    explicit Call(const QString& text) {
        static const QRegularExpression parts(
            R"re(\A(?|"([^"]*)"|(.*?))(?:\s+WITH(?:\s+|\z)(.*))?\z)re",
            QRegularExpression::CaseInsensitiveOption);
        const QRegularExpressionMatch match = parts.match(text);
        name = match.captured(1);
        if (name.isEmpty()) throw BadArguments("A name is missing.  HELP shows the commands.");
        if (!match.captured(2).isEmpty()) arguments = argumentsIn(match.captured(2));
    }

    QString name;
    Arguments arguments;
};

// As a command of the menu runs, and those to which it passes on.
QStringList doNamed(const Call& call, const QString& line) {
    if (!classes::isNamed(call.name))
        throw BadArguments("There is no screen or program " + call.name +
                           ".  HELP shows their names.");
    if (classes::needsClient(call.name) && !core::selectedClient().glFileSelected) {
        tellNoFileSelected();
        return {call.name + " needs a client file, and none is selected."};
    }
    QString answer;
    const auto run = [&] {
        try {
            answer = classes::runNamed(call.name, call.arguments);
        } catch (const BadArguments& bad) {
            answer = QString::fromUtf8(bad.what());
        }
        while (const auto next = classes::takeQueuedOption())
            runOption(*next);
    };
    if (!runCommand(run, line)) {
        answer = call.name + " did not come to its end.";
        while (classes::takeQueuedOption()) {
        }
    }
    classes::abandonIfEnded();
    showClient();
    return answer.isEmpty() ? QStringList() : QStringList(answer);
}

QStringList obey(const QString& line) {
    const QString command = line.simplified().section(' ', 0, 0).toUpper();
    const QString rest = line.mid(command.size()).trimmed();
    if (command == "HELP" && rest.isEmpty()) return consoleHelp();
    if (command == "TABLES" && rest.isEmpty()) return listOpenTables();
    if (command == "STRUCTURE") return showStructure(Call(rest).name);
    if (command == "SETTING") return showSetting(rest);
    if (command == "DO") return doNamed(Call(rest), line);
    if (command != "ROWS") return {"This is no command.  HELP shows those that there are."};
    const Call call(rest);
    return showRows(call.name, call.arguments.number(0, 1, INT_MAX),
                    call.arguments.size() < 2 ? UsualRows : call.arguments.number(1, 1, MostRows));
}

}  // namespace

bool isConsoleExit(const QString& line) { return line.trimmed().toUpper() == "EXIT"; }

QStringList runConsoleLine(const QString& line) {
    try {
        return obey(line.trimmed());
    } catch (const BadArguments& bad) {
        return {QString::fromUtf8(bad.what())};
    } catch (const tables::TableError& error) {
        return {"The table can not be read:  " + error.file + "  ( " + error.detail + " )"};
    }
}

}  // namespace shell
