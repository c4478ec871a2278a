#include "support/random_client.h"

#include <random>

#include "core/account_rows.h"
#include "core/accounts.h"
#include "core/ledger/balances.h"
#include "core/ledger/ledger.h"
#include "support/files.h"
#include "support/worked_year.h"
#include "tables/cursor.h"

namespace {

using core::EntryKind;
using core::Member;
using tables::Money;
using tables::Record;
using tables::Table;

constexpr int Books = 3, Years = 10;
const QStringList Banks = {"1000-01", "1001-02"};
const QStringList Payees = {"Acme Supply", "Baker Brothers", "City Power", "Dana Reyes",
                            "Eastside Rentals"};

void put(Record& record, QByteArrayView field, const auto& value) {
    record.set(record.layout().field(field), value);
}

const char* cashFlowOf(int ACTNO) {
    if (ACTNO >= core::FirstIncomeType) return "";
    return ACTNO == 30 || ACTNO == 40 ? "I" : ACTNO == 60 || ACTNO >= 80 ? "F" : "O";
}

class ClientMaker {
   public:
    ClientMaker(const QString& stem, unsigned seed) : stem_(stem), random_(seed) {}

    void makeProfile() {
        const Table COPRO = openMember(stem_, Member::COPRO);
        Record profile = COPRO.record(1);
        put(profile, "NO_BOOKS", Books);
        put(profile, "BT3", "OT");
        put(profile, "BT3D", "OTHER");
        put(profile, "ACLEN", 7);
        put(profile, "ACPIC", "9999-99");
        put(profile, "DEPTSTART", 6);
        put(profile, "DEPTLEN", 2);
        put(profile, "DEFSORT", 1 + below(2));
        for (int n = 1; n <= Years; ++n) {
            put(profile, "G" + QByteArray::number(n) + "PROMPT", QString("Group %1").arg(n));
            put(profile, "PY" + QByteArray::number(n) + "PROMPT", QString("Year %1").arg(2025 - n));
        }
        tables::change(COPRO, COPRO.record(1), profile);
    }

    void makeChart(int count) {
        const Table COA = openMember(stem_, Member::COA);
        const std::vector<core::AccountType> types = core::accountTypes();
        std::vector<Record> chart;
        for (int n = 0; n < count; ++n) {
            const auto type = std::size_t(n < 2 ? 0 : n < 22 ? n - 2 : below(20));
            chart.push_back(account(COA, n, types[type]));
        }
        for (int book = 1; book <= Books; ++book)
            for (int year = 0; year <= Years; ++year)
                fillBalances(chart, book, year);
        tables::Unit::run(COA, [&](tables::Unit& unit) {
            for (const Record& account : chart)
                unit.append(COA, account);
        });
        registerGroups(chart);
    }

    void makeClosingAccounts() {
        const Table ACCLOSE = openMember(stem_, Member::ACCLOSE);
        std::int64_t left = 1'000'000;
        for (int more = below(3); more >= 0; --more) {
            const std::int64_t parts = more ? 1 + below(int(left) / 2) : left;
            Record closing = ACCLOSE.newRecord();
            put(closing, "ACNO", equity_[more]);
            put(closing, "PCT", tables::Decimal(parts, 4));
            tables::append(ACCLOSE, closing);
            left -= parts;
        }
    }

    void makeJournals() {
        for (const tables::RecordNumber cash : {2, 3})
            setField(stem_, Member::JRLS, cash, "ACNO", Banks[0]);
        const Table JRLS = openMember(stem_, Member::JRLS);
        for (int first = 1; first <= 3; ++first) {
            Record journal = JRLS.newRecord();
            put(journal, "JCODE", QString("0%1").arg(first + 3));
            put(journal, "TYPE", JRLS.record(first).integer(JRLS.field("TYPE")));
            put(journal, "DESC", "MORE " + JRLS.record(first).text(JRLS.field("DESC")));
            put(journal, "ACNO", first == 1 ? QString() : Banks[1]);
            tables::append(JRLS, journal);
        }
    }

    void makeEntries(int count) {
        core::Ledger ledger(stem_);
        for (int n = 0; n < count; ++n) {
            const int journal = 1 + below(6);
            core::Entry added = entry(ledger, journal, count);
            EXPECT_FALSE(ledger.add(added));
            const core::StoredEntry stored = ledger.read(added.kind, added.header);
            const int fate = below(12);
            EXPECT_FALSE(fate == 0 && ledger.remove(stored));
            EXPECT_FALSE(fate == 1 && ledger.replace(stored, entry(ledger, journal, count)));
        }
    }

    void mixSpellings() {
        for (const Member member :
             {Member::COA, Member::CTD, Member::JTD, Member::JRLS, Member::ACCLOSE}) {
            const Table table = openMember(stem_, member);
            const tables::Field& ACNO = table.field("ACNO");
            tables::Unit::run(table, [&](tables::Unit& unit) {
                for (tables::Cursor row(table); row.next();)
                    if (below(2)) unit.put(table, row.number(), ACNO, row.text(ACNO).remove('-'));
            });
        }
    }

   private:
    // The standard's distributions differ between libraries.
    int below(int limit) { return int(random_() % unsigned(limit)); }
    Money amount() { return Money::fromCents(1 + below(2'000'000)); }

    Record account(const Table& COA, int n, const core::AccountType& type) {
        QString ACNO = Banks.value(n);
        while (ACNO.isEmpty() || numbers_.contains(ACNO)) {
            const int number = 1002 + below(8998);
            ACNO = QString("%1-0%2").arg(number).arg(1 + below(3));
        }
        numbers_ += ACNO;
        if (type.ACTNO >= 80 && type.ACTNO < core::FirstIncomeType) equity_ += ACNO;

        Record account = core::newAccount(COA, type);
        put(account, "PK", n + 1);
        put(account, "ACNO", ACNO);
        put(account, "ACNA", (n < 2 ? "Bank " : "Account ") + ACNO.left(4));
        put(account, "CASHFLOW", n < 2 ? "C" : cashFlowOf(type.ACTNO));
        const bool isIncome = type.ACTNO >= core::FirstIncomeType;
        if (!isIncome && below(4) == 0)
            for (const char* WPREF : {"WPREF1", "WPREF2", "WPREF3"})
                put(account, WPREF, QString("W-%1").arg(n));
        if (n < 2) {
            put(account, "G1", "CASH");
        } else if (below(3)) {
            put(account, "G1", QString("T%1%2").arg(type.ACTNO).arg(below(4) ? 'A' : 'B'));
            if (below(2)) put(account, "G1S", QString("SUB%1").arg(1 + below(2)));
            put(account, "G2", QString(isIncome ? "IS%1" : "BS%1").arg(1 + below(3)));
        }
        return account;
    }

    // The first bank takes what makes them balance. A year begins without income or expenses.
    void fillBalances(std::vector<Record>& chart, int book, int year) {
        Money sum;
        for (std::size_t n = chart.size(); n-- > 0;) {
            Record& account = chart[n];
            const std::int64_t ACTNO = account.integer(account.layout().field("ACTNO"));
            if (n > 0 && (below(5) == 0 || (year == 0 && ACTNO >= core::FirstIncomeType))) continue;
            const bool isCredit = (ACTNO >= 50 && ACTNO < 150) != (below(6) == 0);
            const Money balance = n == 0 ? -sum : isCredit ? -amount() : amount();
            for (const char* thisYear : {"BB", "EB"})
                put(account, core::balanceField(book, year, thisYear), balance);
            sum += balance;
        }
    }

    void registerGroups(const std::vector<Record>& chart) {
        const Table LUPS = openMember(stem_, Member::LUPS);
        QList<QStringList> codes;
        for (const Record& account : chart) {
            const auto text = [&](const char* field) {
                return account.text(account.layout().field(field));
            };
            for (const char* set : {"G1", "G2"})
                if (!text(set).isEmpty()) codes += QStringList{set, text(set), ""};
            if (!text("G1S").isEmpty()) codes += QStringList{"G1S", text("G1"), text("G1S")};
        }
        for (qsizetype n = 0; n < codes.size(); ++n) {
            if (codes.indexOf(codes[n]) < n) continue;
            Record code = LUPS.newRecord();
            for (int place = 0; const char* field : {"FTYPE", "CODE", "SCODE"})
                put(code, field, codes[n][place++]);
            tables::append(LUPS, code);
        }
    }

    core::Entry entry(const core::Ledger& ledger, int journal, int references) {
        constexpr EntryKind Kinds[] = {EntryKind::Disbursement, EntryKind::JournalEntry,
                                       EntryKind::Receipt};
        core::Entry entry;
        entry.kind = Kinds[journal % 3];
        entry.JCODE = QString("0%1").arg(journal);
        entry.REFNO = (isCash(entry.kind) ? "R" : "AJE") + QString::number(100 + below(references));
        entry.DATE = QDate(2025, 1, 1).addDays(below(365));
        entry.POST2BOOK = QString::number(below(2) ? 7 : 1 + below(7), 2).rightJustified(3, '0');
        entry.DESC = "About " + entry.REFNO;
        const auto anyAccount = [&] { return numbers_[2 + below(int(numbers_.size()) - 2)]; };
        std::vector<core::EntryLine> lines;
        for (int more = below(3); more >= 0; --more)
            lines.push_back({anyAccount(), amount()});
        if (isCash(entry.kind)) {
            entry.PAYEE = Payees[below(int(Payees.size()))];
            entry.AMT = sumOf(lines);
            distribute(entry, ledger.cashAccount(entry.JCODE), lines);
        } else {
            entry.STATUS = below(5) != 0;
            lines.push_back({anyAccount(), -sumOf(lines)});
            entry.lines = lines;
        }
        return entry;
    }

    const QString stem_;
    std::mt19937 random_;
    QStringList numbers_, equity_;
};

}  // namespace

QString selectRandomClient(NewUser& user, const RandomClient& wanted) {
    const QString stem = user.makeClient(QString("RANDOM%1").arg(wanted.seed));
    const Quickly quickly;
    ClientMaker maker(stem, wanted.seed);
    maker.makeProfile();
    maker.makeChart(wanted.accounts);
    maker.makeClosingAccounts();
    maker.makeJournals();
    maker.makeEntries(wanted.entries);
    if (wanted.withBothSpellings) maker.mixSpellings();
    selectClient(stem);
    return stem;
}
