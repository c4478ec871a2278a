#include "client_tables.h"

#include "tables/unit.h"

namespace bench {

using namespace tables;

void fillChart(const Table& chart, const std::vector<Account>& accounts) {
    Unit::run(chart, [&](Unit& unit) {
        for (const Account& account : accounts) {
            Record record = chart.newRecord();
            const auto set = [&](const QByteArray& field, const auto& value) {
                record.set(chart.field(field), value);
            };
            const auto text = [](const std::string& text) { return QString::fromStdString(text); };
            set("PK", account.key);
            set("SETUP", QDate(2025, 1, 15));
            set("ACNO", text(account.number));
            set("ACNA", text(account.name));
            set("ACTYPE", text(account.type));
            set("ACTNO", account.typeNumber);
            for (std::size_t group = 0; group < 10; ++group) {
                const QByteArray name = "G" + QByteArray::number(int(group) + 1);
                set(name, text(account.groups[group]));
                set(name + "S", text(account.subGroups[group]));
            }
            set("NOTES", text(account.notes));
            for (const Field& field : chart.layout().fields())
                if (field.width == 17) record.set(field, Money());
            set("BB1", Money::fromCents(account.opening));
            set("TR1", Money::fromCents(account.entries));
            set("EB1", Money::fromCents(account.closing()));
            for (int year = 0; year < 3; ++year)
                set("PY" + QByteArray::number(year + 1) + "1",
                    Money::fromCents(account.priorYears[year]));
            unit.append(chart, record);
        }
    });
}

void fillChart(Database& database, const std::vector<Account>& accounts) {
    // The cache has room for the whole database; by default it reads the file again for each walk.
    database.run(
        "PRAGMA journal_mode = DELETE; PRAGMA synchronous = FULL; PRAGMA locking_mode = NORMAL;"
        "PRAGMA cache_size = -65536;");
    std::string columns =
        "pk INTEGER PRIMARY KEY, setup TEXT, acno TEXT, acna TEXT, actype TEXT, actno INTEGER";
    // The key is the index of the first tag.
    std::string indexes =
        "CREATE INDEX coa_acno ON coa (acno COLLATE NOCASE);"
        "CREATE INDEX coa_actype ON coa (actype COLLATE NOCASE, acno COLLATE NOCASE);"
        "CREATE INDEX coa_acna ON coa (substr(acna, 1, 15) COLLATE NOCASE);"
        "CREATE INDEX coa_acna_full ON coa (acna COLLATE NOCASE);"
        "CREATE INDEX coa_actno ON coa (actno, acno COLLATE NOCASE);";
    for (int set = 1; set <= 10; ++set) {
        const std::string group = "g" + std::to_string(set);
        columns += ", " + group + " TEXT, " + group + "s TEXT";
        indexes += "CREATE INDEX coa_" + group + " ON coa (" + group + " COLLATE NOCASE, " + group +
                   "s COLLATE NOCASE, acno COLLATE NOCASE);";
    }
    columns += ", notes TEXT";
    for (const std::string book : {"1", "2", "3"}) {
        for (const char* balance : {"bb", "tr", "je", "eb"})
            columns += ", " + (balance + book) + " INTEGER DEFAULT 0";
        for (int year = 1; year <= 10; ++year)
            columns += ", py" + std::to_string(year) + book + " INTEGER DEFAULT 0";
        columns += ", wpref" + book + " TEXT";
    }
    database.run("CREATE TABLE coa (" + columns +
                 ", cashflow TEXT, docpath1 TEXT, docnotes1 TEXT)");
    database.run("BEGIN IMMEDIATE");
    Statement insert(
        database,
        "INSERT INTO coa (pk, setup, acno, acna, actype, actno, g1, g1s, g2, notes, bb1,"
        " tr1, eb1, py11, py21, py31) VALUES (?, '2025-01-15', ?, ?, ?, ?, nullif(?, ''),"
        " nullif(?, ''), nullif(?, ''), nullif(?, ''), ?, ?, ?, ?, ?, ?)");
    for (const Account& account : accounts)
        insert
            .bind(account.key, account.number, account.name, account.type,
                  std::int64_t(account.typeNumber), account.groups[0], account.subGroups[0],
                  account.groups[1], account.notes, account.opening, account.entries,
                  account.closing(), account.priorYears[0], account.priorYears[1],
                  account.priorYears[2])
            .run();
    database.run("COMMIT");
    database.run(indexes);
}

}  // namespace bench
