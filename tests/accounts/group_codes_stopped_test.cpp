// Assigning, renaming and deleting change all accounts or none, whenever they are stopped.
#include <gtest/gtest.h>

#include <random>

#include "accounts/group_codes.h"
#include "core/files.h"
#include "core/ledger/ledger.h"
#include "support/client.h"
#include "support/every_write.h"
#include "support/files.h"
#include "support/processes.h"
#include "support/worked_year.h"

namespace accounts {
namespace {

using tables::Money;

struct StoppedCodes : testing::Test {
    tables::Table chart() const { return core::openMember(stem, core::Member::COA); }
    std::vector<ListedAccount> all() const {
        std::vector<ListedAccount> accounts;
        for (tables::Cursor account(chart()); account.next();)
            accounts.push_back(ListedAccount::of(account.record()));
        return accounts;
    }
    // How many accounts have each type and code, and what is registered.
    std::string state() const {
        QStringList lines;
        for (const auto& row : tables::select(chart(), {"ACTNO, G1, G1S"}).totals("ACTNO, G1, G1S"))
            lines << QString("%1 %2/%3: %4")
                         .arg(row.integer(0))
                         .arg(row.text(1), row.text(2))
                         .arg(row.integer(3));
        const tables::Table LUPS = core::openMember(stem, core::Member::LUPS);
        for (tables::Cursor row(LUPS, "FTYPE"); row.next();)
            lines << QString::fromStdString(row.record().bytes());
        return lines.join('\n').toStdString();
    }
    void addAccounts(int count) {
        const tables::Table COA = chart();
        tables::Record account = core::newAccount(COA);
        account.set(COA.field("G1"), "FIXED"), account.set(COA.field("G1S"), "COST");
        tables::Unit::run(COA, [&](tables::Unit& unit) {
            for (int n = 0; n < count; ++n) {
                account.set(COA.field("ACNO"), QString("A%1").arg(n));
                account.set(COA.field("PK"), 100 + n);
                unit.append(COA, account);
            }
        });
    }

    const Quickly quickly;
    NewUser user;
    const QString stem = selectSampleClient();
};

struct StoppedCommand : StoppedCodes, testing::WithParamInterface<std::string> {
    void run(const std::vector<ListedAccount>& marked) const {
        if (GetParam() == "Rename") GroupCodes(stem).rename(1, {"FIXED"}, "PLANT");
        if (GetParam() == "Delete")
            GroupCodes(stem).remove(1, {"FIXED"}, GroupCodes(stem).accountsWith(1, {"FIXED"}));
        if (GetParam() == "AssignCode") GroupCodes(stem).assign(1, marked, "CASH");
        if (GetParam() == "AssignType") assignType(chart(), marked, {"Assets - Other", 40});
    }
};
INSTANTIATE_TEST_SUITE_P(, StoppedCommand,
                         testing::Values("Rename", "Delete", "AssignCode", "AssignType"),
                         [](const auto& test) { return test.param; });

TEST_P(StoppedCommand, AtEveryWrite) {
    const auto command = [&] { run({{3, 3}, {8, 8}, {11, 11}}); };
    const std::string before = state();
    expectAllOrNothing(
        core::folderOf(stem), [&] { return toldBy(command); }, [&] { return state(); });
    EXPECT_NE(state(), before);
}

TEST_P(StoppedCommand, AtARandomWriteInAFullChart) {
    addAccounts(20'000);
    const auto command = [&] { run(all()); };
    const std::string before = state();
    std::seed_seq seed(GetParam().begin(), GetParam().end());
    // The accounts alone are some 150 blocks; before the first write nothing has changed.
    EXPECT_TRUE(tables::isKilledAt(2 + int(std::mt19937(seed)() % 140), command));
    EXPECT_EQ(state(), before);
    command();
    EXPECT_NE(state(), before);
}

TEST_F(StoppedCodes, AColleagueWhoPostsMeanwhileLosesNothing) {
    constexpr int Entries = 30;
    const pid_t colleague = tables::startProcess([&] {
        core::Ledger ledger(stem);
        for (int n = 0; n < Entries; ++n) {
            core::Entry entry = ledger.proposal(core::EntryKind::JournalEntry, "01");
            entry.lines = {{"1053", Money::fromUnits(1)}, {"1056", Money::fromUnits(-1)}};
            if (ledger.add(entry)) throw std::runtime_error("not posted");
        }
    });
    for (int n = 0; n < Entries; ++n) {
        GroupCodes(stem).assign(1, all(), "FIXED");
        GroupCodes(stem).rename(1, {"FIXED"}, "PLANT");
        GroupCodes(stem).rename(1, {"PLANT"}, "FIXED");
    }
    ASSERT_TRUE(tables::endedWell(colleague));
    EXPECT_EQ(core::findAccount(chart(), "1056")->money(chart().field("EB1")),
              Money::fromUnits(-14'000 - Entries));
    EXPECT_EQ(GroupCodes(stem).accountsWith(1, {"FIXED"}).size(), int(all().size()));
}

}  // namespace
}  // namespace accounts
