#include "tables_lines.h"

#include <QFile>
#include <optional>
#include <random>

#include "client.h"
#include "client_tables.h"
#include "sqlite.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace bench {

namespace {

using namespace tables;
using core::Member;
using core::openMember;

constexpr int Finds = 1'000;
constexpr int Raised = 10'000;

// Account numbers that somebody looks up, one after the other.
class Searches {
   public:
    explicit Searches(const std::vector<Account>& chart) {
        std::mt19937 random(1);
        for (int n = 0; n < Finds; ++n)
            numbers_.push_back(chart[random() % chart.size()].number);
    }
    const std::vector<std::string>& numbers() const { return numbers_; }

   private:
    std::vector<std::string> numbers_;
};

QString digits(std::int64_t number) { return QString::number(number).rightJustified(5, '0'); }

class Ours {
   public:
    Ours(const QString& folder, const std::vector<Account>& chart, const Searches& searches)
        : stem_(folder + "/client"), client_(chart), searches_(searches) {
        for (const core::MemberTable& table : core::memberTables())
            core::Make_B(table.member, stem_);
        chart_ = openMember(stem_, Member::COA);
        lines_ = openMember(stem_, Member::CTD);
        fillChart(chart_, chart);
        for (int filled = 0; filled < Lines; filled += 9'091)
            append(9'091);
        chart_.rebuildIndexes();
        lines_.rebuildIndexes();
        // What is opened again and again is a client file that nobody else has open.
        other_ = folder + "/other";
        for (const core::MemberTable& table : core::memberTables())
            for (const QString& extension : {QString(table.extension), table.indexExtension()})
                if (!extension.isEmpty()) QFile::copy(stem_ + extension, other_ + extension);
    }

    std::int64_t open() const {
        const Table chart(other_ + ".B2"), lines(other_ + ".B5");
        const Record account = chart.record(1), line = lines.record(1);
        return account.integer(chart.field("PK")) + line.money(lines.field("AMT")).cents();
    }

    std::int64_t append(int many) {
        const auto write = [&](Unit& unit) {
            for (int n = 1; n <= many; ++n) {
                const TransactionLine line = makeLine(client_, appended_ + n);
                Record record = lines_.newRecord();
                record.set(lines_.field("HTNO"), digits(line.header));
                record.set(lines_.field("DTNO"), digits(line.number));
                record.set(lines_.field("ACNO"), QString::fromStdString(line.account));
                record.set(lines_.field("AMT"), Money::fromCents(line.amount));
                record.set(lines_.field("DESC"), QString::fromStdString(line.description));
                unit.append(lines_, record);
            }
        };
        Unit::run(lines_, write);
        appended_ += many;
        return lines_.recordCount();
    }

    std::int64_t find() const {
        Cursor accounts(chart_, "ACNO");
        const Field& name = chart_.field("ACNA");
        Trail found;
        for (const std::string& number : searches_.numbers())
            if (accounts.seekWhole(QString::fromStdString(number)))
                found.add(accounts.record().stored(name));
        return found.value();
    }

    std::int64_t walk() const {
        Cursor accounts(chart_, "ACNO");
        const Field &number = chart_.field("ACNO"), &name = chart_.field("ACNA");
        Trail met;
        for (bool more = accounts.first(); more; more = accounts.next()) {
            met.add(accounts.record().stored(number));
            met.add(accounts.record().stored(name));
        }
        return met.value();
    }

    std::int64_t sum() const {
        Cursor accounts(chart_);
        const Field& balance = chart_.field("EB1");
        Money sum;
        for (bool more = accounts.first(); more; more = accounts.next())
            sum += accounts.money(balance);
        return sum.cents();
    }

    std::int64_t raise() {
        const Field& balance = chart_.field("EB1");
        Unit::run(chart_, [&](Unit& unit) {
            for (int number = 1; number <= Raised; ++number)
                unit.add(chart_, RecordNumber(number), balance, Money::fromCents(1));
        });
        return chart_.record(Raised).money(balance).cents();
    }

    std::int64_t index() {
        chart_.rebuildIndexes();
        lines_.rebuildIndexes();
        return chart_.recordCount();
    }

   private:
    const QString stem_;
    QString other_;
    const std::vector<Account>& client_;
    const Searches& searches_;
    Table chart_, lines_;
    std::int64_t appended_ = 0;
};

// The same client in one database: natural column types, an index for each tag, its defaults for
// everything that makes a transaction last.
class Theirs {
   public:
    Theirs(const QString& folder, const std::vector<Account>& chart, const Searches& searches)
        : client_(chart), searches_(searches), database_(path(folder, "client")) {
        fillChart(database_, chart);
        database_.run(
            "CREATE TABLE ctd (htno INTEGER, dtno INTEGER, acno TEXT, amt INTEGER, desc TEXT);");
        append_.emplace(database_, "INSERT INTO ctd VALUES (?, ?, ?, ?, ?)");
        for (int filled = 0; filled < Lines; filled += 9'091)
            append(9'091);
        database_.run(
            "CREATE INDEX ctd_htno_acno ON ctd (htno, acno);"
            "CREATE INDEX ctd_htno_dtno ON ctd (htno, dtno);"
            "CREATE INDEX ctd_dtno_htno ON ctd (dtno, htno);");
        find_.emplace(database_, "SELECT acna FROM coa WHERE acno = ? COLLATE NOCASE");
        walk_.emplace(database_, "SELECT acno, acna FROM coa ORDER BY acno COLLATE NOCASE, pk");
        sum_.emplace(database_, "SELECT sum(eb1) FROM coa");
        raise_.emplace(database_, "UPDATE coa SET eb1 = eb1 + ? WHERE pk <= ?");
        balance_.emplace(database_, "SELECT eb1 FROM coa WHERE pk = ?");
        QFile::copy(QString::fromStdString(path(folder, "client")),
                    QString::fromStdString(path(folder, "other")));
        other_ = path(folder, "other");
    }

    std::int64_t open() const {
        const Database database(other_);
        Statement account(database, "SELECT pk FROM coa WHERE rowid = 1");
        Statement line(database, "SELECT amt FROM ctd WHERE rowid = 1");
        return account.next() && line.next() ? account.number(0) + line.number(0) : 0;
    }

    std::int64_t append(int many) {
        if (many > 1) database_.run("BEGIN IMMEDIATE");
        for (int n = 1; n <= many; ++n) {
            const TransactionLine line = makeLine(client_, appended_ + n);
            append_->bind(line.header, line.number, line.account, line.amount, line.description)
                .run();
        }
        if (many > 1) database_.run("COMMIT");
        appended_ += many;
        return sqlite3_last_insert_rowid(database_.handle());
    }

    std::int64_t find() {
        Trail found;
        for (const std::string& number : searches_.numbers()) {
            if (find_->bind(number).next()) found.add(find_->text(0));
            find_->reset();
        }
        return found.value();
    }

    std::int64_t walk() {
        Trail met;
        while (walk_->next()) {
            met.add(walk_->text(0));
            met.add(walk_->text(1));
        }
        return met.value();
    }

    std::int64_t sum() {
        const std::int64_t sum = sum_->next() ? sum_->number(0) : 0;
        sum_->reset();
        return sum;
    }

    std::int64_t raise() {
        raise_->bind(std::int64_t(1), std::int64_t(Raised)).run();
        const std::int64_t last =
            balance_->bind(std::int64_t(Raised)).next() ? balance_->number(0) : 0;
        balance_->reset();
        return last;
    }

    std::int64_t index() {
        database_.run("REINDEX");
        return std::int64_t(client_.size());
    }

   private:
    static std::string path(const QString& folder, const char* name) {
        return (folder + "/" + name + ".sqlite").toStdString();
    }

    const std::vector<Account>& client_;
    const Searches& searches_;
    Database database_;
    std::string other_;
    std::optional<Statement> append_, find_, walk_, sum_, raise_, balance_;
    std::int64_t appended_ = 0;
};

}  // namespace

std::vector<Line> tablesLines(const QString& folder) {
    static const std::vector<Account> chart = makeChart();
    static const Searches searches(chart);
    const auto ours = std::make_shared<Ours>(folder, chart, searches);
    const auto theirs = std::make_shared<Theirs>(folder, chart, searches);
    const auto line = [&](const char* name, double aim, auto work) {
        return Line{name, aim, [=] { return work(*ours); }, [=] { return work(*theirs); }};
    };
    // Finding and walking show that the indexes were built, the sum that all amounts were added.
    return {
        line("open the chart and its lines", 1, [](auto& side) { return side.open(); }),
        line("append a line, a unit each", 1.5, [](auto& side) { return side.append(1); }),
        line("append 1,000 lines in a unit", 1, [](auto& side) { return side.append(1'000); }),
        line("build the 19 indexes", 1, [](auto& side) { return side.index(); }),
        line("find an account by number, 1,000 times", 1, [](auto& side) { return side.find(); }),
        line("walk 20,000 accounts by number", 1, [](auto& side) { return side.walk(); }),
        line("add an amount to 10,000 accounts", 1, [](auto& side) { return side.raise(); }),
        line("sum a balance of 20,000 accounts", 1, [](auto& side) { return side.sum(); }),
    };
}

}  // namespace bench
