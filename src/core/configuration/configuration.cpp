#include "core/configuration/configuration.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <optional>

#include "core/asking.h"
#include "core/client/sample_client.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/settings.h"
#include "core/configuration/table_master.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/file.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Field;
using tables::Record;
using tables::Table;
using tables::TableError;
using tables::Trouble;

namespace {

// Every field that has a member in the settings, so that loading a configuration and making a new one
// agree. The folders are not among them: they take more than reading.
template <class Visit>
void eachSetting(Settings& all, const Visit& visit) {
    const auto visitList = [&](const char* before, auto& list, const char* after = "") {
        for (int n = 1; n <= list.count; ++n)
            visit(before + QByteArray::number(n) + after, list[n]);
    };
    visitList("LASTFILE", all.gcLastFile);
    visitList("LASTCOMP", all.gcLastComp);
    visit("AUTOARC", all.glAutoArc);
    visit("CENTURY", all.gnCentury);
    visit("ROLLOVER", all.gnRollover);
    visit("FORMADJ", all.gnFormAdj);
    visit("XPTHEMES", all.glXPThemes);
    visit("WTOOLBAR", all.glWToolbar);
    visit("DL_OPTION", all.gnDL_Option);
    visit("DL_LAST", all.gtDL_Last);
    visit("PFP", all.glPFP);
    visit("RFP", all.glRFP);
    visit("RSHADING", all.glRShading);
    visit("AUTOSELECT", all.glAutoSelect);
    visit("ACCTLIST", all.glAcctList);
    visitList("BT", all.gcBT);
    visitList("BT", all.gcBTD, "D");
    visitList("G", all.gcGPrompt, "PROMPT");
    visitList("PY", all.gcPYPrompt, "PROMPT");
    for (int n = 1; n <= all.gaQRpts.count; ++n) {
        const QByteArray report = "R" + QByteArray::number(n);
        visit(report + "_CODE", all.gaQRpts[n].command);
        visit(report + "_TIPS", all.gaQRpts[n].caption);
    }
    visit("QANAME", all.gnQAName);
    visit("QAOPEN", all.gnQAOpen);
    visit("QADOCK", all.gnQADock);
    visit("QALEFT", all.gnQALeft);
    visit("QATOP", all.gnQATop);
    visit("QAWIDTH", all.gnQAWidth);
    visit("QAHEIGHT", all.gnQAHeight);
    visit("QACLICK", all.gnQAClick);
}

void read(const Record& record, const Field& field, QString& text) { text = record.text(field); }
void read(const Record& record, const Field& field, bool& flag) { flag = record.flag(field); }
void read(const Record& record, const Field& field, int& number) {
    number = int(record.integer(field));
}
void read(const Record& record, const Field& field, QDateTime& time) { time = record.time(field); }

// False: the text has no room there, and the field is empty now.
bool put(Record& record, const Field& field, const tables::Value& value) {
    try {
        record.set(field, value);
        return true;
    } catch (const TableError& error) {
        if (error.trouble != Trouble::DoesNotFit) throw;
        record.clear(field);
        return false;
    }
}

// An empty text or time may be meant; any other field has a value, unless an older release left it out.
bool isUnset(const Record& record, const Field& field) {
    return field.type != 'C' && field.type != 'T' &&
           (record.isBlank(field) || !record.isReadable(field));
}

QString below(const QString& folder, const char* name) {
    return platform::withSeparator(folder + name);
}
QString usualDataFolder() { return below(platform::startOfDataFolder(), "ZRVDATA"); }

// Fields that an older release did not know yet, or knew too narrow.
QByteArrayList outdatedFields(const Table& table, const std::vector<Field>& described) {
    QByteArrayList names;
    for (const Field& wanted : described) {
        const Field* field = table.findField(wanted.name);
        const bool isWidthFree = wanted.type == 'C' || wanted.isNumber();
        if (!field || field->type != wanted.type || (isWidthFree && field->width < wanted.width))
            names.append(wanted.name);
    }
    return names;
}

// A new configuration names no client before it is finished. One that does is the user's: an older release
// has deleted it, to load another one that had no records, or was stopped before these were written.
bool isUnfinished(const Record& record) {
    return record.isDeleted() && record.number() == 1 &&
           stemOfRecent(record.text(record.layout().field("LASTFILE1"))).isEmpty();
}

// Answers whether the settings are those of a new configuration. Its record counts as deleted until
// finishNewConfiguration(): where the program is stopped before, the next start makes it once more.
bool createOrRepair(const std::vector<Field>& described) {
    const QString path = configurationPath();
    QByteArrayList missing;
    if (exists(path)) {
        Table table = openConfiguration();
        if (table.isReadOnly()) return false;
        if (table.recordCount() == 0 && !table.isWhole())
            throw TableError(Trouble::Damaged, table.path(), "its record is missing");
        const QByteArrayList outdated = outdatedFields(table, described);
        for (const QByteArray& name : outdated)
            if (!table.findField(name)) missing.append(name);
        table.close();
        if (!outdated.isEmpty()) VALIDATE_FS(path, Validate::Repair);
    } else {
        VALIDATE_FS(path, Validate::Repair);
    }

    const Table table = openConfiguration();
    Record fresh = newConfiguration(table);
    fresh.markDeleted();
    bool isNew = false;
    tables::Unit::run(table, [&](tables::Unit& unit) {
        isNew = table.recordCount() == 0;
        if (isNew) {
            unit.append(table, fresh);
            return;
        }
        const Record before = unit.record(table, configurationIn(table).number());
        Record after = before;
        isNew = isUnfinished(before);
        for (const Field& field : table.layout().fields()) {
            if (isNew || isUnset(before, field) || missing.contains(field.name))
                after.copy(field, fresh, field);
        }
        unit.change(table, before, after);
        if (before.isDeleted() && !isNew) unit.recall(table, before.number());
    });
    return isNew;
}

void finishNewConfiguration() {
    const Table table = openConfiguration();
    tables::Unit::run(table, [&](tables::Unit& unit) { unit.recall(table, 1); });
}

// Out of the way, but not lost: support may get something out of it.
void keepUnreadable(const TableError& error) {
    const QFileInfo table(tables::actualPath(configurationPath()));
    QString kept;
    for (int n = 1; kept.isEmpty() || QFileInfo::exists(kept); ++n)
        kept = platform::withSeparator(table.absolutePath()) +
               QString("%1_DAMAGED_%2.CFG").arg(table.completeBaseName(), QString::number(n));
    if (!QFile::rename(table.filePath(), kept)) throw error;
    asking().tell(
        "CONFIGURATION DAMAGED!",
        "Your configuration could not be read.  The program starts with the settings of a "
        "new configuration.\n\nThe damaged file was kept as:  " +
            QDir::toNativeSeparators(kept));
}

}  // namespace

QString configurationPath() { return settings().gcSysFiles + Settings::gcVerPrefix + ".CFG"; }

Table openConfiguration() {
    return tables::retrying([] {
        try {
            return Table(configurationPath(), {.ask = false});
        } catch (const TableError& error) {
            if (error.trouble != Trouble::Denied) throw;
            return Table(configurationPath(), {.readOnly = true, .ask = false});
        }
    });
}

// Without one that is not deleted it is the last, which a new configuration has until it is finished.
Record configurationIn(const Table& table) {
    tables::RecordNumber number = 1;
    while (number < table.recordCount() && table.record(number).isDeleted())
        ++number;
    return table.record(number);
}

// Backup and archive folder follow the data folder when it is loaded.
Record newConfiguration(const Table& table) {
    Record record = table.newRecord();
    Settings fresh;
    eachSetting(fresh, [&](const QByteArray& name, const auto& value) {
        put(record, table.field(name), tables::valueOf(value));
    });
    put(record, table.field("DATADIR"), storedPath(usualDataFolder()));
    record.set(table.field("ATB_RPT"), 1);
    record.set(table.field("NO_BOOKS"), 1);
    return record;
}

bool putInConfiguration(const std::vector<std::pair<QByteArray, tables::Value>>& values) {
    if (!exists(configurationPath())) return false;
    const Table table = openConfiguration();
    if (table.isReadOnly()) return false;
    bool isStored = true;
    tables::Unit::run(table, [&](tables::Unit& unit) {
        isStored = true;
        const Record before = unit.record(table, configurationIn(table).number());
        Record after = before;
        for (const auto& [name, value] : values) {
            const Field* field = table.findField(name);
            isStored &= field && put(after, *field, value);
        }
        unit.change(table, before, after);
    });
    return isStored;
}

void DECLARE_PUBLICS() {
    Settings fresh;
    fresh.gcAllUsers = settings().gcAllUsers;
    fresh.gcSysFiles = settings().gcSysFiles;
    fresh.gcSysAllUsers = settings().gcSysAllUsers;
    fresh.gcTempDir = settings().gcTempDir;
    fresh.glDevelopment = qEnvironmentVariableIntValue("ZRV_DEVELOPMENT") != 0;
    const QFileInfo program(QCoreApplication::applicationFilePath());
    if (program.exists()) fresh.gc_VerDate = program.lastModified().date();
    settings() = fresh;
    selectedClient() = SelectedClient();
}

void MAKE_CFG() {
    const bool isThere = exists(configurationPath());
    std::optional<TableDescription> described;
    try {
        described = describedTable(configurationPath());
    } catch (const TableError&) {
        if (!isThere) throw;
    }
    // The settings that there are serve without their description.
    if (!described && isThere) return CFG_TO_MEM();
    if (!described)
        throw TableError(Trouble::NotFound, configurationPath(), "no table of this name is known");

    bool isNew = false;
    try {
        isNew = createOrRepair(described->fields);
    } catch (const TableError& error) {
        if (!isDamage(error.trouble)) throw;
        keepUnreadable(error);
        isNew = createOrRepair(described->fields);
    }
    CFG_TO_MEM();
    if (!isNew) return;
    try {
        COPY_SAMPLE_DATA_FILES(true, ExistingABC::Keep);
    } catch (...) {
        finishNewConfiguration();  // the user goes on, and what he sets is to stay
        throw;
    }
    finishNewConfiguration();
}

void CFG_TO_MEM() {
    Settings& all = settings();
    const Table table = openConfiguration();
    const Record record = configurationIn(table);
    const auto folder = [&](const char* name) {
        const Field* field = table.findField(name);
        if (!field) return QString();
        return platform::withSeparator(pathFromStored(record.text(*field).trimmed()));
    };

    all.gcDataDir = folder("DATADIR");
    if (all.gcDataDir.isEmpty()) all.gcDataDir = usualDataFolder();
    if (makeFolder(all.gcDataDir)) {
        const auto take = [&](const char* field, const char* usual) {
            const QString stored = folder(field);
            if (!stored.isEmpty()) return stored;
            putInConfiguration({{field, storedPath(below(all.gcDataDir, usual))}});
            return below(all.gcDataDir, usual);
        };
        all.gcBU_Dest = take("BU_DEST", "BACKUPS");
        all.gcArcDir = take("ARCDIR", "ARCHIVES");
    }
    makeFolder(all.gcBU_Dest);
    makeFolder(all.gcArcDir);

    eachSetting(all, [&](const QByteArray& name, auto& value) {
        const Field* field = table.findField(name);
        if (field && !isUnset(record, *field)) read(record, *field, value);
    });
    for (int n = 1; n <= all.gcLastFile.count; ++n) {
        all.gcLastFile[n] = pathFromStored(all.gcLastFile[n].trimmed());
        if (all.gcLastFile[n].isEmpty()) all.gcLastFile[n] = QString("%1.").arg(n);
    }
    all.gnDefSS = all.gnFormAdj;

    SelectedClient& client = selectedClient();
    if (client.glFileSelected) return;
    client.gcBT = all.gcBT;
    client.gcBTD = all.gcBTD;
    client.gcGPrompt = all.gcGPrompt;
    client.gcPYPrompt = all.gcPYPrompt;
}

void TABLE_VALIDATION() {
    const QString path = settings().gcDataDir + "ZRV_FVT.DBF";
    if (!exists(path)) {
        tables::createTable(path, *tables::Layout::parse("CURVER C(10)"));
        const Table table(path);
        Record record = table.newRecord();
        record.set(table.field("CURVER"), Settings::gcTablesVer);
        tables::append(table, record);
    }
    Table::isFree(path);
}

}  // namespace core
