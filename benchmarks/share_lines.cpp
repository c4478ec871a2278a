#include "share_lines.h"

#include <QScopeGuard>
#include <chrono>

#include "core/accounts.h"
#include "core/ledger/account_numbers.h"
#include "core/ledger/ledger.h"
#include "core/ledger/repost.h"
#include "support/typist.h"
#include "tables/storage/on_read.h"

namespace bench {

namespace {

// A few times as long as on a disk is what nobody minds, or many times where that is some milliseconds. A
// command that asks for its records one by one takes seconds.
constexpr double AFewTimes = 5, ManyTimes = 25;

// What a share in the same house adds to each access. To sleep would take longer.
void waitForShare() {
    using namespace std::chrono;
    constexpr auto More = microseconds(300);
    for (const auto begin = steady_clock::now(); steady_clock::now() - begin < More;) {
    }
}

Work onShare(const Work& work) {
    return [work] {
        tables::onInquiry = waitForShare;
        tables::onRead = [](const QString&) { waitForShare(); };
        tables::File::onChange = [](const tables::File::Change&) { waitForShare(); };
        const auto onDisk = qScopeGuard([] {
            tables::onInquiry = nullptr;
            tables::onRead = nullptr;
            tables::File::onChange = nullptr;
        });
        return work();
    };
}

// Keys as the Typist takes them; what counts is the time that the last ones take.
struct Command {
    const char *name, *screen, *before, *counted;  // none: the opening of the screen
};

// clang-format off
const Command Commands[] = {
    {"accounts: open", "FILE_ACCOUNT_ADD_EDIT", "", ""},
    {"accounts: save", "FILE_ACCOUNT_ADD_EDIT", "{Alt+E}Bank", "{Alt+S}"},
    {"visual trial balance: open", "FILE_ACCOUNT_ADD_EDIT_GRID", "", ""},
    {"account listing: open", "FILE_ACCOUNT_LISTING", "", ""},
    {"quick entry of balances: open", "FILE_QUICK_ENTRY_BEG_BALANCES3", "", ""},
    {"quick entry of references: open", "FILE_QUICK_ENTRY_WP_REFS3", "", ""},
    {"account types: open", "FILE_ACCOUNT_ASSIGN_TYPES", "", ""},
    {"group codes: open", "FILE_ACCOUNT_ASSIGN_GROUP_CODES", "", ""},
    {"sub-group codes: open", "FILE_ACCOUNT_ASSIGN_SUBGROUPS", "", ""},
    {"journals: open", "FILE_JOURNALS_ADD_EDIT", "", ""},
    {"journal entries: open", "TRANSACTIONS_JOURNAL_ENTRIES", "", ""},
    {"journal entries: save", "TRANSACTIONS_JOURNAL_ENTRIES", "{Alt+E}\r\r\r\r\r\r\r7\r\r7\r", "{Alt+S}"},
    {"cash receipts: open", "TRANSACTIONS_CASH_RECEIPTS", "", ""},
    {"cash receipts: save", "TRANSACTIONS_CASH_RECEIPTS", "{Alt+E}", "{Alt+S}"},
    {"prior payments", "TRANSACTIONS_CASH_RECEIPTS", "{Alt+E}", "{Alt+Y}"},
};
// clang-format on

Work typed(const BesideLedger& books, const Command& command) {
    return books.atScreen(command.screen, [command](Typist& typist) {
        if (*command.before) typist.types(command.before), typist.then(startClock);
        typist.types(command.counted);
        typist.then(stopClock);
    });
}

// There and back again.
std::int64_t renumber(const QString& stem) {
    core::AccountNumbers numbers(stem);
    const auto account = core::findAccount(numbers.accounts(), "1056");
    return numbers.change(account->number(), "1057") && numbers.change(account->number(), "1056");
}

std::int64_t moveBankLines(const QString& stem) {
    core::Ledger ledger(stem);
    return ledger.moveBankLines("02", "1001", "1002") + ledger.moveBankLines("02", "1002", "1001");
}

std::int64_t repost(const QString& stem) {
    return std::int64_t(core::repost(stem, core::EntryKind::JournalEntry).size());
}

}  // namespace

std::vector<Line> shareLines(const BesideLedger& books) {
    std::vector<Line> lines;
    const auto add = [&](const std::string& name, const Work& work, double aim = AFewTimes) {
        lines.push_back({"on a share: " + name, aim, onShare(work), work});
    };
    for (const Command& command : Commands)
        add(command.name, typed(books, command), *command.before ? ManyTimes : AFewTimes);
    add("listing of receipts",
        books.report("TRANSACTIONS_CASH_RECEIPTS", "{Alt+E}{Alt+C}\t\t\t\t\t\r{Alt+D}"));
    add("general ledger", books.report("RPT_GENERAL_LEDGER"));
    add("adjusted trial balance", books.report("RPT_ADJUSTED_TRIAL_BALANCE"));
    add("change an account number, twice", [stem = books.stem] { return renumber(stem); });
    add("give a journal another bank, twice", [stem = books.stem] { return moveBankLines(stem); });
    add("re-post journal entries", [stem = books.stem] { return repost(stem); });
    return lines;
}

}  // namespace bench
