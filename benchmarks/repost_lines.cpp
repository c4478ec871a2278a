#include "repost_lines.h"

#include <memory>

#include "core/ledger/repost.h"
#include "full_books.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace bench {

namespace {

using namespace tables;
using core::EntryKind;
using core::Member;

class Ours {
   public:
    Ours(const QString& folder, const std::vector<Account>& chart) : stem_(folder + "/FULL") {
        makeBooks(stem_, chart);
        accounts_ = core::openMember(stem_, Member::COA);
    }

    std::int64_t repost(int books) {
        const Table profile = core::openMember(stem_, Member::COPRO);
        Unit::run(profile, [&](Unit& unit) {
            unit.put(profile, 1, profile.field("NO_BOOKS"), valueOf(books));
        });
        std::int64_t refused = 0;
        for (const EntryKind kind : {EntryKind::Receipt, EntryKind::JournalEntry})
            refused += std::int64_t(core::repost(stem_, kind).size());
        Trail balances;
        balances.add(refused);
        for (RecordNumber number = 1; number <= 100; ++number)
            for (const char* balance : {"TR1", "JE2", "EB1", "EB2"})
                balances.add(accounts_.record(number).money(accounts_.field(balance)).cents());
        return balances.value();
    }

   private:
    const QString stem_;
    Table accounts_;
};

class Theirs {
   public:
    Theirs(const QString& folder, const std::vector<Account>& chart)
        : database_((folder + "/full.sqlite").toStdString()) {
        makeBooks(database_, chart);
    }

    std::int64_t repost(int books) {
        std::int64_t refused = 0;
        refused += repost("ct", "tr", "je", books);
        refused += repost("jt", "je", "tr", books);
        Trail balances;
        balances.add(refused);
        Statement balance(database_,
                          "SELECT tr1, je2, eb1, eb2 FROM coa WHERE pk <= 100 ORDER BY pk");
        while (balance.next())
            for (int column = 0; column < 4; ++column)
                balances.add(balance.number(column));
        return balances.value();
    }

   private:
    std::int64_t repost(const std::string& table, const std::string& column,
                        const std::string& other, int books) {
        const std::string headers = table + "h", lines = table + "d";
        // Entries that do not balance or name accounts that are not there; then the others' sums.
        database_.run(
            "BEGIN IMMEDIATE;"
            "CREATE TEMP TABLE refused AS SELECT htno FROM " +
            lines +
            " l LEFT JOIN coa ON coa.acno = l.acno COLLATE NOCASE"
            " GROUP BY htno HAVING sum(amt) <> 0 OR count(pk) < count(*);"
            "CREATE TEMP TABLE posted (pk INTEGER PRIMARY KEY, book1 INTEGER, book2 INTEGER);"
            "INSERT INTO posted SELECT pk, sum(amt * (substr(post2book, 1, 1) = '1')),"
            " sum(amt * (substr(post2book, 2, 1) = '1')) FROM " +
            lines + " l JOIN coa ON coa.acno = l.acno COLLATE NOCASE JOIN " + headers +
            " USING (htno) WHERE status AND htno NOT IN (SELECT htno FROM refused) GROUP BY pk;"
            "UPDATE " +
            headers +
            " SET status = 0 WHERE htno IN (SELECT htno FROM refused);"
            "UPDATE coa SET " +
            column + "1 = 0, " + column + "2 = 0, eb1 = bb1 + " + other + "1, eb2 = bb2 + " +
            other +
            "2 WHERE pk NOT IN (SELECT pk FROM posted);"
            "UPDATE coa SET " +
            column + "1 = book1, eb1 = bb1 + " + other + "1 + book1, " + column +
            "2 = " + (books > 1 ? "book2" : "0") + ", eb2 = bb2 + " + other + "2" +
            (books > 1 ? " + book2" : "") +
            " FROM posted WHERE posted.pk = coa.pk;"
            "COMMIT");
        Statement count(database_, "SELECT count(*) FROM refused");
        const std::int64_t refused = count.next() ? count.number(0) : 0;
        count.reset();
        database_.run("DROP TABLE refused; DROP TABLE posted");
        return refused;
    }

    Database database_;
};

// Each time with another number of books, so that there is something to write.
template <class Side>
Work repost(std::shared_ptr<Side> side) {
    return [side, books = 1]() mutable {
        books = 3 - books;
        return side->repost(books);
    };
}

}  // namespace

std::vector<Line> repostLines(const QString& folder) {
    const std::vector<Account> chart = makeChart();
    return {{"post 66,666 entries anew", 1, repost(std::make_shared<Ours>(folder, chart)),
             repost(std::make_shared<Theirs>(folder, chart))}};
}

}  // namespace bench
