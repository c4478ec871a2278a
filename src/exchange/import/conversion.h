// What a converter makes of an import file: its accounts, and the switches in which its type departs from
// the way in which accounts are written and an import is closed.
#pragma once

#include <optional>
#include <vector>

#include "core/accounts.h"
#include "core/numbered.h"

namespace exchange {

struct ImportRow {
    int place = 0;  // in the file, from 0
    QString ACNO = {}, ACNA = {};
    tables::Money BB = {};  // the balance for every book, and for the report of new accounts
    bool hasAmount = true;  // "0.00" is one, an empty cell is none
    QString unread = {};    // what stands in place of a balance, but is no amount
    std::optional<core::Numbered<tables::Money, 3>> byBook = {};  // unless each book has its own

    // Of each book, from the year before the one that is imported on backwards, or from prior year 1 on
    // (WritingRules::hasPriorYearTable).
    core::Numbered<std::vector<tables::Money>, 3> earlier = {};

    core::AccountType type = {};
    QString CASHFLOW = {};  // of another client's account
    struct Code {
        QByteArray field;  // "G1", "WPREF1"
        QString text;
    };
    std::vector<Code> codes = {};
    core::Numbered<std::optional<QString>, 3> WPREF = {};  // goes with the book's balance

    tables::Money balance(int book) const { return byBook ? (*byBook)[book] : BB; }
    bool hasBalance() const;  // in any book and year
    // Headings and totals have no account number. One without a digit, such as "CASH", needs a name and an amount.
    bool isAccount() const;
};

struct WritingRules {
    int numberLength = 20;  // longer account numbers are cut, once that is agreed to

    // With "Do NOT import NEW accounts that have NO balance!", rows without one are passed over. With
    // this they are still written into accounts that exist.
    bool writesZeroIntoExisting = false;

    enum class Counted { Written, WithBalance, NewOrWritten };
    Counted counted = Counted::Written;

    bool renames = false;  // accounts that exist
    // Accounts that exist get type, codes and references too, and every book of the client is filled.
    bool replacesAll = false;
    // A zero is not written onto a zero; earlier years count from prior year 1.
    bool hasPriorYearTable = false;
};

struct ClosingSteps {
    enum class Summary { Common, Atb, TrialBalanceCs, WithoutBalances };
    enum class LengthCheck { First, Last, Never };

    Summary summary = Summary::Common;
    LengthCheck lengthCheck = LengthCheck::First;
    const char* layout = "import_chart_of_accounts_new";
    bool llAssignMsg = true;
    bool advisesReview = true;
    bool offersAnotherYear = false;
};

struct Conversion {
    std::vector<ImportRow> rows = {};
    WritingRules rules = {};
    ClosingSteps closing = {};
};

// Where the wizard stands after an import.
enum class AfterImport { Step2, AnotherYear, End };

// Thrown by whoever stops an import, after he has said why. Nothing has been written.
struct ImportStopped {
    AfterImport then = AfterImport::Step2;
};
[[noreturn]] void stopImport(const QString& title, const QString& text,
                             AfterImport then = AfterImport::Step2);

}  // namespace exchange
