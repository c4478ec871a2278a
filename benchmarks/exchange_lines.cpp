#include "exchange_lines.h"

#include <QProcess>
#include <QSaveFile>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QUrl>

#include "client_tables.h"
#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "exchange/consolidation/consolidate.h"
#include "exchange/converters/defined_layouts.h"
#include "exchange/converters/import_files.h"
#include "exchange/export/export_file.h"
#include "exchange/import/account_writer.h"
#include "nobody.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace bench {

namespace {

using core::Member;
using exchange::ExportType;

constexpr int Clients = 5;

// The files of both sides, made when the first line needs them: five clients with the same chart, one
// with none, and a CSV file of number, name and balance.
class Files {
   public:
    explicit Files(const QString& folder) : folder_(folder + "/") {
        QDir().mkpath(folder_);
        const std::vector<Account> chart = makeChart();
        makeClient(path("EMPTY"));
        makeClient(client(1));
        fillChart(core::openMember(client(1), Member::COA), chart);
        for (const auto& [name, accounts] :
             {std::pair{"EMPTY", std::vector<Account>()}, {"C1", chart}}) {
            Database database(sqlite(name));
            fillChart(database, accounts);
        }
        for (int n = 2; n <= Clients; ++n) {
            core::copyClientFile(client(1), client(n));
            QFile::copy(client(1) + ".sqlite", client(n) + ".sqlite");
        }
        QByteArray lines = "Number,Name,Balance\r\n";
        for (const Account& account : chart)
            lines += QByteArray::fromStdString(account.number + ",\"" + account.name + "\",") +
                     tables::Money::fromCents(account.closing()).toString().toLatin1() + "\r\n";
        save(path("IN.CSV"), lines);
    }

    QString path(const QString& name) const { return folder_ + name; }
    QString client(int n) const { return path("C" + QString::number(n)); }
    std::string sqlite(const QString& name) const { return path(name + ".sqlite").toStdString(); }

    static void save(const QString& path, const QByteArray& bytes) {
        QSaveFile file(path);
        if (!file.open(QFile::WriteOnly) || file.write(bytes) < 0 || !file.commit())
            throw std::runtime_error("cannot write " + path.toStdString());
    }

   private:
    static void makeClient(const QString& stem) {
        core::Make_ZRV_Files(stem);
        const tables::Table profile = core::openMember(stem, Member::COPRO);
        tables::Record company = profile.newRecord();
        company.set(profile.field("NO_BOOKS"), 3);
        company.set(profile.field("ACLEN"), 20);
        tables::append(profile, company);
    }

    const QString folder_;
};

void select(const QString& stem) {
    core::selectedClient().gcFileSelected = stem;
    core::COPRO2MEM(core::profileOf(stem));
}

std::int64_t endingBalances(const QString& stem) {
    const tables::Table COA = core::openMember(stem, Member::COA);
    std::int64_t sum = 0;
    for (tables::Cursor account(COA); account.next();)
        sum += account.money(COA.field("EB1")).absolute().cents() + 1;
    return sum;
}

std::int64_t endingBalances(const Database& database) {
    Statement sum(database, "SELECT sum(abs(eb1) + 1) FROM coa");
    return sum.next() ? sum.number(0) : 0;
}

std::int64_t ourImport(const Files& files) {
    const QString stem = files.path("INTO");
    core::copyClientFile(files.path("EMPTY"), stem);
    select(stem);
    startClock();
    {
        const exchange::ImportChoices choices = {.lnImportType = exchange::ImportType::Csv,
                                                 .lcImportFile = files.path("IN.CSV"),
                                                 .llNoBalanceNew = false};
        exchange::ImportTarget target(stem);
        target.prepare(choices);
        writeAccounts(import_csv_file(choices, {}), choices, target);
        target.write();
    }
    stopClock();
    return endingBalances(stem);
}

std::int64_t theirImport(const Files& files) {
    QFile::remove(files.path("INTO.sqlite"));
    QFile::copy(files.path("EMPTY.sqlite"), files.path("INTO.sqlite"));
    startClock();
    Database database(files.sqlite("INTO"));
    database.run("PRAGMA cache_size = -65536; BEGIN IMMEDIATE");
    Statement find(database, "SELECT pk FROM coa WHERE acno = ? COLLATE NOCASE");
    Statement insert(
        database,
        "INSERT INTO coa (setup, acno, acna, bb1, eb1) VALUES (date(), upper(?1), ?2, ?3, ?3)");
    const exchange::Sheet sheet = exchange::csvFile(files.path("IN.CSV"));
    for (const exchange::Sheet::Row& row : sheet.filledRows(1)) {
        const std::string number = row[0].text().toStdString(), name = row[1].text().toStdString();
        if (find.bind(number).next()) throw std::runtime_error("a number stands twice");
        insert.bind(number, name, row[2].amount().cents()).run();
    }
    database.run("COMMIT");
    stopClock();
    return endingBalances(database);
}

exchange::ExportChoices exportOf(const Files& files, ExportType type) {
    select(files.client(1));
    exchange::ExportChoices choices = exchange::ExportChoices::proposed();
    choices.lnExportType = type;
    choices.lcExportFolder = files.path({});
    choices.lcFilename = "OUT";
    return choices;
}

// How many rows have how many values: the two sides write their columns in different orders.
std::int64_t sizeOfCsv(const QString& path) {
    const exchange::Sheet sheet = exchange::csvFile(path);
    return std::int64_t(sheet.rowCount()) * sheet.columnCount();
}

std::int64_t ourExport(const Files& files) {
    exchange::ExportChoices choices = exportOf(files, ExportType::Csv);
    choices.llBT = {{true, true, true}};
    startClock();
    writeExportFile(choices);
    stopClock();
    return sizeOfCsv(choices.path());
}

std::int64_t theirExport(const Files& files) {
    constexpr int Columns = 75;
    const Database database(files.sqlite("C1"));
    std::vector<bool> isText;
    QByteArray bytes;
    for (Statement column(database, "SELECT name, type FROM pragma_table_info('coa')");
         column.next();) {
        bytes.append(column.text(0)).append(',');
        isText.push_back(column.text(1) == "TEXT");
    }
    for (Statement row(database, "SELECT * FROM coa"); bytes.back() = '\n', row.next();)
        for (int column = 0; column < Columns; ++column) {
            if (isText[column]) {
                bytes.append('"').append(row.text(column)).append("\",");
            } else {
                tables::Decimal::Digits digits;
                bytes.append(digits, tables::Decimal(row.number(column), 2).toDigits(digits))
                    .append(',');
            }
        }
    Files::save(files.path("THEIRS.CSV"), bytes);
    stopClock();
    return sizeOfCsv(files.path("THEIRS.CSV"));
}

std::int64_t ourConsolidation(const Files& files) {
    exchange::Consolidation what = {
        files.client(1), {}, files.path("ALL"), exchange::Consolidation::Mode::Overwrite};
    for (int n = 2; n <= Clients; ++n)
        what.listed += files.client(n);
    consolidate(what);
    stopClock();
    return endingBalances(what.target);
}

std::int64_t theirConsolidation(const Files& files) {
    QFile::remove(files.path("ALL.sqlite"));
    QFile::copy(files.client(1) + ".sqlite", files.path("ALL.sqlite"));
    Database database(files.sqlite("ALL"));
    for (int n = 2; n <= Clients; ++n)
        database.run(
            QString("ATTACH '%1.sqlite' AS c%2").arg(files.client(n)).arg(n).toStdString());
    const auto forBooks = [](const QString& set) {
        return QStringList{set.arg(1), set.arg(2), set.arg(3)}.join(", ").toStdString();
    };
    database.run("PRAGMA cache_size = -65536; BEGIN; UPDATE coa SET " +
                 forBooks("bb%1 = eb%1, tr%1 = 0, je%1 = 0"));
    for (int n = 2; n <= Clients; ++n) {
        const std::string source = "c" + std::to_string(n) + ".coa AS s";
        database.run(
            "UPDATE main.coa AS t SET " +
            forBooks("bb%1 = t.bb%1 + s.eb%1, eb%1 = t.bb%1 + s.eb%1") + " FROM " + source +
            " WHERE t.acno = s.acno COLLATE NOCASE;"
            "INSERT INTO main.coa (acno, acna, bb1, eb1) SELECT acno, acna, eb1, eb1 FROM " +
            source +
            " WHERE NOT EXISTS (SELECT 1 FROM main.coa AS t"
            " WHERE t.acno = s.acno COLLATE NOCASE)");
    }
    database.run("COMMIT");
    stopClock();
    return endingBalances(database);
}

QString workbookOf(const Files& files) {
    if (!QFile::exists(files.path("OUT.XLS"))) writeExportFile(exportOf(files, ExportType::Xls));
    startClock();
    return files.path("OUT.XLS");
}

std::int64_t ourReading(const Files& files) {
    const exchange::Sheet sheet = exchange::xlsFile(workbookOf(files));
    return std::int64_t(sheet.rowCount()) * sheet.columnCount();
}

std::int64_t theirReading(const Files& files) {
    QProcess office;
    office.start(
        "soffice",
        {"-env:UserInstallation=" + QUrl::fromLocalFile(files.path("office")).toString(),
         "--headless", "--convert-to", "csv", "--outdir", files.path("read"), workbookOf(files)});
    office.waitForFinished(-1);
    stopClock();
    return sizeOfCsv(files.path("read/OUT.csv"));
}

}  // namespace

std::vector<Line> exchangeLines(const QString& folder, bool withOffice) {
    const auto files = std::make_shared<std::optional<Files>>();
    const auto work = [=](std::int64_t (*side)(const Files&)) -> Work {
        return [=] {
            Nobody nobody;
            const auto asBefore =
                qScopeGuard([asking = core::setAsking(&nobody), client = core::selectedClient()] {
                    core::setAsking(asking);
                    core::selectedClient() = client;
                });
            if (!*files) files->emplace(folder);
            startClock();
            return side(**files);
        };
    };
    std::vector<Line> lines = {
        {"exchange: import 20,000 accounts, CSV", 1, work(ourImport), work(theirImport)},
        {"exchange: export all fields as CSV", 1, work(ourExport), work(theirExport)},
        {"exchange: consolidate five clients", 1, work(ourConsolidation),
         work(theirConsolidation)}};
    if (withOffice && !QStandardPaths::findExecutable("soffice").isEmpty())
        lines.push_back(
            {"exchange: read an XLS (LibreOffice)", 0.2, work(ourReading), work(theirReading)});
    return lines;
}

}  // namespace bench
