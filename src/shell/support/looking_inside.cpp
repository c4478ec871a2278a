#include "shell/support/looking_inside.h"

#include <QDir>
#include <QRegularExpression>

#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/configuration/configuration.h"
#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "platform/folders.h"
#include "platform/secrets.h"
#include "tables/file.h"

namespace shell {

using classes::BadArguments;
using tables::Field;
using tables::Record;
using tables::Table;

namespace {

// By its name, or because it looks like one whatever it is called.
QString masked(const QString& name, const QString& text) {
    static const QRegularExpression secret("^SMTP_W|PASSW|PWD|SECRET|/.*KEY",
                                           QRegularExpression::CaseInsensitiveOption);
    const bool isSecret =
        name.contains(secret) || platform::isEncrypted(text) || platform::isSaltedHash(text);
    return isSecret && !text.isEmpty() ? "********" : text;
}

QString consoleText(const Record& record, const Field& field) {
    if (!record.isReadable(field)) return "(damaged)";
    const tables::Value value = record.value(field);
    if (tables::isMissing(value)) return {};
    if (const auto* flag = std::get_if<bool>(&value)) return *flag ? ".T." : ".F.";
    if (const auto* date = std::get_if<QDate>(&value)) return core::SayDate(*date, 4);
    if (const auto* time = std::get_if<QDateTime>(&value)) return core::SayDate(*time, 7);
    if (const auto* number = std::get_if<tables::Decimal>(&value)) return number->toString();
    if (const auto* number = std::get_if<double>(&value)) return QString::number(*number, 'g', 15);
    return masked(field.name, record.text(field).trimmed());
}

QString pathOfTable(const QString& name) {
    if (name.compare("CONFIG", Qt::CaseInsensitive) == 0) return core::configurationPath();
    for (const core::MemberTable& member : core::memberTables()) {
        if (name.compare(member.alias, Qt::CaseInsensitive) != 0) continue;
        if (!core::selectedClient().glFileSelected)
            throw BadArguments("No client file is selected.");
        return core::memberPath(core::selectedClient().gcFileSelected, member.member);
    }
    for (const QString& folder : {core::settings().gcSysFiles, platform::programFolder()})
        for (const char* extension : {"", ".DBF"})
            if (const QString path = tables::actualPath(QDir(folder).filePath(name + extension));
                QFileInfo(path).isFile())
                return path;
    throw BadArguments("There is no table " + name + '.');
}

Table openToLook(const QString& name) {
    return Table(pathOfTable(name), {.readOnly = true, .ask = false});
}

}  // namespace

QStringList listOpenTables() {
    const QStringList paths = Table::openPaths();
    return paths.isEmpty() ? QStringList("No table is open.") : paths;
}

QStringList showStructure(const QString& name) {
    const Table table = openToLook(name);
    QStringList lines = {table.path(), QString("%1 records of %2 bytes, %3 of them deleted")
                                           .arg(table.recordCount())
                                           .arg(table.layout().recordLength())
                                           .arg(table.recordCount() - table.liveCount())};
    for (const Field& field : table.layout().fields())
        lines += QString("  %1 %2 %3").arg(field.name, -10).arg(field.type).arg(field.width, 3) +
                 (field.decimals ? QString(",%1").arg(field.decimals) : QString());
    for (const tables::TagSpec& tag : table.tags())
        lines += "Tag " + tag.name + " on " + tag.key + (tag.descending ? ", descending" : "");
    return lines;
}

QStringList showRows(const QString& name, int first, int count) {
    const Table table = openToLook(name);
    const qint64 all = table.recordCount(), last = std::min(all, qint64(first) + count - 1);
    if (first > last) return {QString("The table has %1 records.").arg(all)};
    QStringList lines;
    for (qint64 number = first; number <= last; ++number) {
        const Record record = table.record(tables::RecordNumber(number));
        QStringList values;
        for (const Field& field : table.layout().fields())
            if (const QString text = consoleText(record, field); !text.isEmpty())
                values += field.name + '=' + text;
        lines += QString::number(number) + (record.isDeleted() ? " (deleted): " : ": ") +
                 values.join(" | ");
    }
    return lines << QString("Records %1 to %2 of %3; empty fields are left out.")
                        .arg(first)
                        .arg(last)
                        .arg(all);
}

QStringList showSetting(const QString& name) {
    QStringList lines;
    const auto offer = [&](const QString& setting, const QString& text) {
        // In the program a field has a g and the letter of its type before its name.
        const bool isInProgram = name.startsWith('g', Qt::CaseInsensitive) &&
                                 name.mid(2).compare(setting, Qt::CaseInsensitive) == 0;
        if (name.isEmpty() || isInProgram || name.compare(setting, Qt::CaseInsensitive) == 0)
            lines += setting + " = " + text;
    };
    const core::Settings& ours = core::settings();
    offer("gcSysFiles", ours.gcSysFiles);
    offer("gcSysAllUsers", ours.gcSysAllUsers);
    offer("gcTempDir", ours.gcTempDir);
    offer("gcAllUsers", ours.gcAllUsers);
    offer("gcFileSelected", core::selectedClient().gcFileSelected);
    for (const QString& setting : core::installationSettingNames())
        offer(setting, masked(setting, core::installationSetting(setting)));
    // Where the configuration is damaged, the others can still be asked for.
    if (!name.isEmpty() && !lines.isEmpty()) return lines;
    const Record configuration = core::configurationIn(openToLook("CONFIG"));
    for (const Field& field : configuration.layout().fields())
        offer(field.name, consoleText(configuration, field));
    if (lines.isEmpty()) throw BadArguments("There is no setting " + name + '.');
    return lines;
}

}  // namespace shell
