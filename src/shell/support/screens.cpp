#include "shell/support/screens.h"

#include <QFileInfo>

#include "classes/screens.h"
#include "core/configuration/settings.h"
#include "exchange/import/worksheets.h"
#include "shell/composer/email_recall.h"
#include "shell/composer/email_send.h"
#include "shell/errors/error_form.h"
#include "shell/errors/errorlog_form.h"
#include "shell/passwords/password_entry.h"
#include "shell/passwords/password_setup.h"
#include "shell/support/system_information.h"
#include "shell/tools/make_table_master.h"
#include "shell/tools/startup.h"
#include "shell/tools/validate_rebuild.h"
#include "shell/tools/xls_to_dbf.h"

namespace shell {

using namespace classes;

namespace {

template <class Window>
void showFault(const Arguments& arguments) {
    arguments.needed(0, "the error's number");
    Window({arguments.number(0, 0, 99'999'999), arguments.value(1), arguments.value(2),
            arguments.value(3), arguments.number(4, 0, 99'999'999)})
        .run();
}

// The start has moved the log's rows on, so support gets the last one that was seen.
void submitError(const Arguments&) {
    const std::optional<LoggedError> error = latestError();
    error ? ERRORLOG_FORM(*error).run() : tellResult("No error has been logged.");
}

void askPassword(const Arguments& arguments) {
    const QString word = arguments.value(0).toUpper();  // whatever is no logical value is false
    password_entry entry(word == ".T." || word == "TRUE");
    entry.run();
    tellResult(entry.password_ok ? "password_ok = .T." : "password_ok = .F.");
}

ComposedMail mailIn(const Arguments& arguments) {
    for (const int place : {0, 1, 2, 4})
        if (arguments.value(place).size() > ComposedMail::LongestLine)
            throw BadArguments(QString("Argument %1 is longer than 60 characters.").arg(place + 1));
    return {arguments.value(0), arguments.value(1), arguments.value(2),
            arguments.value(3), arguments.value(4), arguments.value(5)};
}

// With the sent folder, and the beginning of a recipient.
void recallMail(const Arguments& arguments) {
    EMAIL_RECALL list(openSentMail(arguments.value(0)), arguments.value(1));
    list.run();
    if (list.selected)
        tellResult("Selected:  " + list.selected->E_TO + ", " + list.selected->E_SUBJ);
}

QString tablesFolder(const Arguments& arguments, int place) {
    if (arguments.value(place).isEmpty()) return core::settings().gcSysFiles;
    if (QFileInfo(arguments[place]).isDir()) return arguments[place];
    throw BadArguments(QString("Argument %1 is no folder.").arg(place + 1));
}

void rebuildTables(const Arguments& arguments) {
    validate_rebuild(arguments.flag(0) ? Rebuild::Structure : Rebuild::Indexes,
                     tablesFolder(arguments, 1));
}

void makeTablesOfTemplate(const Arguments&) {
    constexpr int Columns = 4;  // name, type, width, default
    xls_to_dbf([](const QString& file) { return exchange::worksheetTexts(file, Columns); });
}

}  // namespace

void nameSupportScreens() {
    const std::pair<const char*, Program> programs[] = {
        {"system_information", [](const Arguments&) { SYSTEM_INFO().run(); }},
        {"ERRORLOG_FORM", submitError},
        {"ERROR_FORM", showFault<ERROR_FORM>},
        {"ERROR_FORM_DEVELOPER", showFault<ERROR_FORM_DEVELOPER>},
        {"password_entry", askPassword},
        {"password_setup", [](const Arguments&) { password_setup().run(); }},
        {"EMAIL_SEND",
         [](const Arguments& given) { EMAIL_SEND(mailIn(given), given.value(6)).run(); }},
        {"EMAIL_RECALL", recallMail},
        {"EMAIL_RECALL_VIEW_MSG",
         [](const Arguments& given) { EMAIL_RECALL_VIEW_MSG(mailIn(given)).run(); }},
        {"validate_rebuild", rebuildTables},
        {"REBUILD_INDEXES",
         [](const Arguments& given) {
             validate_rebuild(Rebuild::Indexes, tablesFolder(given, 0));
         }},
        {"make_table_master", [](const Arguments&) { make_table_master(); }},
        {"xls_to_dbf", makeTablesOfTemplate},
        {"startup", [](const Arguments&) { startup(); }},
    };
    for (const auto& [name, program] : programs)
        nameProgram(name, program, Needs::Nothing);
}

}  // namespace shell
