#include "ledger_lines.h"

#include <optional>

#include "client_tables.h"
#include "core/ledger/ledger.h"

namespace bench {

namespace {

using namespace tables;
using core::Member;

constexpr int LinesOfEntry = 4;

// The n-th entry; its lines come to zero.
std::vector<TransactionLine> makeEntry(const std::vector<Account>& chart, std::int64_t n) {
    std::vector<TransactionLine> lines;
    std::int64_t sum = 0;
    for (int i = 1; i <= LinesOfEntry; ++i) {
        lines.push_back(makeLine(chart, n * LinesOfEntry + i));
        if (i == LinesOfEntry) lines.back().amount = -sum;
        sum += lines.back().amount;
    }
    return lines;
}

class OurBooks {
   public:
    OurBooks(const QString& folder, const std::vector<Account>& chart)
        : chart_(chart), ledger_(makeBooks(folder + "/books", chart)) {}

    std::int64_t post(int many) {
        Trail balances;
        for (int i = 0; i < many; ++i) {
            core::Entry entry;
            entry.JCODE = "01";
            entry.REFNO = QString("AJE%1").arg(++posted_);
            entry.DATE = QDate(2025, 12, 31);
            entry.POST2BOOK = "100";
            for (const TransactionLine& line : makeEntry(chart_, posted_))
                entry.lines.push_back(
                    {QString::fromStdString(line.account), Money::fromCents(line.amount)});
            if (const auto objection = ledger_.add(entry))
                throw std::runtime_error(objection->message.text.toStdString());
            balances.add(entry.HTNO.toInt());
            balances.add(ledger_.balancesWith(entry.lines.back().ACNO, {}, {})[1].cents());
        }
        return balances.value();
    }

   private:
    static QString makeBooks(const QString& stem, const std::vector<Account>& chart) {
        for (const core::MemberTable& table : core::memberTables())
            core::Make_B(table.member, stem);
        const Table profile = core::openMember(stem, Member::COPRO);
        Record company = profile.newRecord();
        company.set(profile.field("NO_BOOKS"), 1);
        company.set(profile.field("YR_END"), QDate(2025, 12, 31));
        append(profile, company);
        const Table journals = core::openMember(stem, Member::JRLS);
        Record journal = journals.newRecord();
        journal.set(journals.field("JCODE"), "01");
        journal.set(journals.field("TYPE"), int(core::EntryKind::JournalEntry));
        append(journals, journal);
        fillChart(core::openMember(stem, Member::COA), chart);
        return stem;
    }

    const std::vector<Account>& chart_;
    core::Ledger ledger_;
    std::int64_t posted_ = 0;
};

class TheirBooks {
   public:
    TheirBooks(const QString& folder, const std::vector<Account>& chart)
        : chart_(chart), database_((folder + "/books.sqlite").toStdString()) {
        fillChart(database_, chart);
        database_.run(
            "CREATE TABLE jth (htno INTEGER, jcode TEXT, refno TEXT, date TEXT, amt INTEGER,"
            " post2book TEXT, status INTEGER, desc TEXT, notes TEXT);"
            "CREATE TABLE jtd (htno INTEGER, dtno INTEGER, acno TEXT, amt INTEGER);"
            "CREATE INDEX jth_htno ON jth (htno);"
            "CREATE INDEX jth_refno ON jth (refno);"
            "CREATE INDEX jth_desc ON jth (desc COLLATE NOCASE);"
            "CREATE INDEX jtd_htno_acno ON jtd (htno, acno);"
            "CREATE INDEX jtd_htno_dtno ON jtd (htno, dtno);"
            "CREATE INDEX jtd_dtno_htno ON jtd (dtno, htno);");
        lastHeader_.emplace(database_, "SELECT max(htno) FROM jth");
        lastLine_.emplace(database_, "SELECT max(dtno) FROM jtd");
        header_.emplace(database_,
                        "INSERT INTO jth VALUES (?, '01', ?, '2025-12-31', 0, '100', 1, '', '')");
        line_.emplace(database_, "INSERT INTO jtd VALUES (?, ?, ?, ?)");
        account_.emplace(database_, "SELECT pk FROM coa WHERE acno = ? COLLATE NOCASE");
        raise_.emplace(database_,
                       "UPDATE coa SET je1 = je1 + ?1, eb1 = bb1 + tr1 + je1 + ?1 WHERE pk = ?2");
        balance_.emplace(database_, "SELECT eb1 FROM coa WHERE pk = ?");
    }

    std::int64_t post(int many) {
        Trail balances;
        for (int i = 0; i < many; ++i) {
            database_.run("BEGIN IMMEDIATE");
            const std::int64_t header = one(*lastHeader_) + 1;
            std::int64_t line = one(*lastLine_), account = 0;
            header_->bind(header, "AJE" + std::to_string(++posted_)).run();
            for (const TransactionLine& made : makeEntry(chart_, posted_)) {
                account = one(account_->bind(made.account));
                if (account == 0) throw std::runtime_error("no such account");
                line_->bind(header, ++line, made.account, made.amount).run();
                raise_->bind(made.amount, account).run();
            }
            database_.run("COMMIT");
            balances.add(header);
            balances.add(one(balance_->bind(account)));
        }
        return balances.value();
    }

   private:
    static std::int64_t one(Statement& query) {
        const std::int64_t number = query.next() ? query.number(0) : 0;
        query.reset();
        return number;
    }

    const std::vector<Account>& chart_;
    Database database_;
    std::optional<Statement> lastHeader_, lastLine_, header_, line_, account_, raise_, balance_;
    std::int64_t posted_ = 0;
};

}  // namespace

std::vector<Line> ledgerLines(const QString& folder) {
    static const std::vector<Account> chart = makeChart();
    const auto ours = std::make_shared<OurBooks>(folder, chart);
    const auto theirs = std::make_shared<TheirBooks>(folder, chart);
    return {
        {"post 100 entries of four lines", 1, [=] { return ours->post(100); },
         [=] { return theirs->post(100); }},
    };
}

}  // namespace bench
