#include "trial_balance_lines.h"

#include <QRegularExpression>
#include <map>

#include "accounts/group_codes.h"
#include "classes/desk.h"
#include "classes/lists/rows_grid.h"
#include "client_tables.h"
#include "support/typist.h"

namespace bench {

namespace {

using Cents = std::map<QString, std::int64_t>;  // by account, without those at zero

Cents centsOfLedger(const BesideLedger& books) {
    static const QRegularExpression line(R"(^ *\$(\S+)  (\d+)$)",
                                         QRegularExpression::MultilineOption);
    Cents cents;
    for (const QRegularExpressionMatch& match : line.globalMatch(QString::fromUtf8(books.theirs())))
        cents[match.captured(2)] = match.captured(1).remove(',').remove('.').toLongLong();
    return cents;
}

// Counts the opening of the screen, or only the last keys. Its grid then shows book 1 in that column.
Line besideBalance(const BesideLedger& books, const char* name, const char* screen,
                   const char* column, const QString& before = {}, const QString& counted = {}) {
    const auto shown = std::make_shared<Cents>();
    const auto steps = [=](Typist& typist) {
        if (!counted.isEmpty())
            typist.types(before), typist.then(startClock), typist.types(counted);
        typist.then(stopClock);
        typist.then([=] {
            shown->clear();
            for (const auto& row :
                 classes::Desk::desk().top()->findChild<classes::RowsGrid*>()->rows())
                if (!row.money(column).isZero())
                    (*shown)[row.text("ACNO")] = row.money(column).cents();
        });
    };
    return {name, 0.05, books.atScreen(screen, steps), books.ledger({"balance"}), [=] {
                return shown->size() > 10'000 &&
                       std::ranges::includes(centsOfLedger(books), *shown);
            }};
}

// In a set that no other line reads, and each time with a new code.
Line assigning(const BesideLedger& books) {
    const auto runs = std::make_shared<int>(0);
    const auto code = [runs] { return "RUN " + QString::number(*runs); };
    const Work atScreen = books.atScreen("FILE_ACCOUNT_ASSIGN_GROUP_CODES", [=](Typist& typist) {
        ++*runs;
        typist.types("{Alt+G}{End}{Alt+N}" + code() + "{Alt+S}{Alt+M}");
        typist.then(startClock), typist.types("{Alt+A}"), typist.then(stopClock);
    });
    const auto database = std::make_shared<Database>(books.stem.toStdString() + "-sqlite");
    fillChart(*database, makeChart());
    return {"assign to 20,000 marked accounts", 1,
            [=] {
                atScreen();
                return accounts::GroupCodes(books.stem).accountsWith(10, {code()}).size();
            },
            [=, updates = std::make_shared<int>(0)] {
                Statement(*database, "UPDATE coa SET g10 = ?, g10s = ''")
                    .bind("RUN " + std::to_string(++*updates))
                    .run();
                return sqlite3_changes(database->handle());
            }};
}

}  // namespace

std::vector<Line> trialBalanceLines(const BesideLedger& books) {
    static constexpr char Grid[] = "FILE_ACCOUNT_ADD_EDIT_GRID";
    return {besideBalance(books, "visual trial balance: open (ledger balance)", Grid, "EB"),
            besideBalance(books, "visual trial balance: other book (ledger balance)", Grid, "EB",
                          "{Alt+B}{Down}", "{Up}"),
            besideBalance(books, "account summary: open (ledger balance)", "FILE_ACCOUNT_SUMMARY",
                          "CURR_BAL"),
            assigning(books)};
}

}  // namespace bench
