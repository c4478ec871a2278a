#include "shell/errors/error_report.h"

#include <QDir>

#include "core/client/client_archives.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/configuration/encipherment.h"
#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/fitted_text.h"
#include "platform/secrets.h"
#include "platform/system_name.h"
#include "printing/printers.h"
#include "shell/help/pages.h"
#include "tables/query.h"
#include "tables/unit.h"

namespace shell {

using core::settings;

namespace {

std::vector<std::pair<const char*, QString>> senderFields(const ErrorReport& report) {
    return {{"USERNAME", report.USERNAME}, {"COMPANY", report.COMPANY},
            {"PHONE", report.PHONE},       {"FAX", report.FAX},
            {"EMAIL", report.EMAIL},       {"COMMENTS", report.COMMENTS}};
}

QString logged(const LoggedError& error, const char* name) {
    const tables::Field& field = error.log.field(name);
    return field.type == 'D' ? core::SayDate(error.row.date(field), 1)
                             : error.row.text(field).trimmed();
}

}  // namespace

void ErrorReport::noteSender() const {
    tables::Record noted = error.row;
    for (const auto& [name, text] : senderFields(*this))
        core::setFitted(noted, name, text);
    tables::Unit::run(error.log, [&](tables::Unit& unit) {
        for (const auto& [name, text] : senderFields(*this))
            unit.put(error.log, noted.number(), error.log.field(name),
                     noted.value(error.log.field(name)));
    });
}

QString ErrorReport::summary() const {
    const auto text = std::bind_front(logged, error);
    return QStringList{
        "ERROR ENCOUNTERED!",
        "If you are unable to email or fax your error, write the following information "
        "down and call HALVIK at " +
            makers("Telephone") + " from " + makers("Hours") + " for technical support.",
        "Error Number: " + text("ERRNUM"),
        "Error Message: " + text("ERRMSG"),
        "Syntax: " + text("SYNTAX"),
        "Procedure: " + text("PROCEDURE"),
        "Line number: " + text("LINENO"),
        text("VERDESC") + " - " + text("VERNUM") + " - " + text("VERDATE")}
        .join("\n\n");
}

// With the line ends that these mails have always had.
QString ErrorReport::body() const {
    const auto text = std::bind_front(logged, error);
    const core::SelectedClient& client = core::selectedClient();
    return QStringList{
        "Submitted by: " + USERNAME,
        "Company: " + COMPANY,
        "Phone: " + PHONE,
        "Fax: " + FAX,
        '\n' + text("VERDESC") + " - " + text("VERNUM"),
        "Dated: " + text("VERDATE"),
        "Operating System: " + text("OS"),
        "UM Runtime Directory: " + text("RTDIR"),
        "UM Program Directory: " + text("PDIR") + "\r\n",
        "Error Number: " + text("ERRNUM").rightJustified(10) + "\r\n",
        "Error Message: " + text("ERRMSG") + "\r\n",
        "Syntax: " + text("SYNTAX") + "\r\n",
        "Procedure: " + text("PROCEDURE") + "\r\n",
        "Line Number: " + text("LINENO").rightJustified(10) + "\r\n",
        "Comments: " + COMMENTS + "\r\n",
        (client.glFileSelected ? QString("File Selected: " + client.gcFileSelected) : QString()) +
            '\r',
        "\nCurrent Drive:  " + platform::currentDrive(),
        "Current Directory:  " + QDir::toNativeSeparators(QDir::currentPath()),
        "System Files Folder:  " + settings().gcSysFiles,
        "System Temp Folder:  " + platform::systemTempFolder(),
        "Program Temp Folder:  " + settings().gcTempDir,
        "Default Window's Printer:  " + printing::printers().defaultPrinter(),
        "Path:  " + platform::searchPath(),
        "  "}
        .join("\r\n");
}

platform::MailResult ErrorReport::send(const QStringList& attachments) const {
    const auto account = [](const QString& name) {
        return core::installationSetting("ErrorReport/" + name);
    };
    const std::optional<QString> password = core::passwordFromStored(account("Password"));
    // An installation with a key of its own still has the password that was shipped.
    const QString shippedKey = core::installationSetting("Secrets/Key", {});
    const platform::MailLogin login = {
        account("User"),
        password ? *password
                 : platform::decrypted(account("Password"), shippedKey).value_or(QString())};
    return platform::mailClient().send({account("Server"), account("Port").toInt()},
                                       {.senderAddress = EMAIL,
                                        .senderName = COMPANY + " - " + USERNAME,
                                        .to = {makers("Mailbox")},
                                        .subject = settings().gc_AppDesc + " Error Report",
                                        .text = body(),
                                        .attachments = attachments},
                                       login);
}

tables::RowList ErrorReport::forFax() const {
    tables::RowList rows = tables::select(
        error.log,
        {"USERNAME, COMPANY, PHONE, FAX, EMAIL, COMMENTS, ERRNUM, ERRMSG, SYNTAX, PROCEDURE, "
         "LINENO, OS, VERDESC, VERNUM, VERDATE, RTDIR, PDIR"},
        [&](const tables::Record& row) { return row.number() == error.row.number(); });
    for (tables::RowList::Row& row : rows)
        for (const auto& [name, text] : senderFields(*this))
            row.set(name, text);
    return rows;
}

QString packForSupport(const platform::Progress& progress) {
    const QString archive =
        settings().gcDataDir + "ZRV_FILES_" + core::now().toString("yyyyMMdd_HHmmss") + ".ZIP";
    const QStringList files = core::filesNamed(core::selectedClient().gcFileSelected) +
                              core::filesNamed(settings().gcSysFiles + "ERRORLOG");
    return core::packFiles(archive, files, progress) ? archive : QString();
}

}  // namespace shell
