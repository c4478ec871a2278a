#include "updater/configuration_table.h"

#include <QDir>
#include <QRegularExpression>

#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "core/trouble.h"
#include "platform/folders.h"
#include "platform/programs.h"
#include "platform/system_name.h"
#include "tables/unit.h"

namespace updater {

namespace {

constexpr std::pair<const char*, const char*> Products[] = {{"UM", "Ulmira"},  {"YS", "Yestra"},
                                                            {"BV", "Brevant"}, {"WL", "Wynlet"},
                                                            {"KDX", "Kadrix"}, {"ZRV", "Zorvane"}};

QString displayName(const QString& prefix) {
    for (const auto& [code, name] : Products)
        if (prefix.toUpper().startsWith(code)) return name;
    return "the application";
}

void stamp(const RunState& run, const QDateTime& time) {
    const bool hasOnlyDate = run.lcProgPrefix.toUpper().contains("UM");
    const tables::Value value = hasOnlyDate ? tables::Value(time.date()) : tables::Value(time);
    try {
        const tables::Table CONFIG(run.lcprogram);
        const tables::Field* field = CONFIG.findField(hasOnlyDate ? "LUPDATED" : "DL_LAST");
        if (!field)
            throw tables::TableError(tables::Trouble::Damaged, run.lcprogram,
                                     "it has no field for the date of the update");
        tables::Unit::run(CONFIG, [&](tables::Unit& unit) {
            for (tables::RecordNumber number = 1; number <= CONFIG.recordCount(); ++number)
                unit.put(CONFIG, number, *field, value);
        });
    } catch (const tables::TableError& error) {
        core::tellTrouble(error);
    }
}

}  // namespace

bool findConfiguration(RunState& run) {
    // Not a saved configuration, nor a damaged one that was put aside.
    static const QRegularExpression tableName(R"(\A([a-z]+)([0-9]+)\.cfg\z)");
    for (const QString& file : QDir(run.gcSysFiles).entryList(QDir::Files)) {
        const QRegularExpressionMatch parts = tableName.match(file.toLower());
        if (!parts.hasMatch()) continue;
        const QString prefix = parts.captured(1);
        const bool isInstalled =
            core::exists(run.programFolder + platform::programFileName(prefix));
        if (!isInstalled && !run.lcprogram.isEmpty()) continue;
        run.lcprogram = run.gcSysFiles + file;
        run.lcProgPrefix = prefix;
        run.lcVerNo = parts.captured(2);
        run.lcappname = displayName(prefix);
        if (isInstalled) break;
    }
    return !run.lcprogram.isEmpty();
}

void readOptions(RunState& run) {
    const tables::Table CONFIG(run.lcprogram, {.readOnly = true});
    const tables::Field* option = CONFIG.findField("DL_OPTION");
    if (!option || !QByteArray("NFIBY").contains(option->type)) return;
    const tables::Record record = core::configurationIn(CONFIG);
    run.gndl_option = int(record.integer(*option));
    const tables::Field* source = CONFIG.findField("DL_SOURCE");
    if (!source) return;
    QString folder = platform::withSeparator(core::pathFromStored(record.text(*source).trimmed()));
    if (platform::hasMappedDrives() && !folder.startsWith(platform::currentDrive()) &&
        !folder.startsWith("\\\\"))
        folder = UNCPATH(folder);
    run.gcDL_SOURCE = folder;
}

void stampInstallation(const RunState& run) { stamp(run, core::now()); }

void stampNoUpdateNeeded(const RunState& run) { stamp(run, core::today().startOfDay()); }

QString UNCPATH(const QString& path, int bufferSize) {
    const QString share = platform::shareOfDrive(path.left(2), bufferSize);
    return share.isEmpty() ? path : share + path.mid(2);
}

}  // namespace updater
