// The screens of Housekeeping > Fix, and the removal of workpaper references.
#include <QDialog>

#include "at_housekeeping.h"
#include "classes/lists/a_grid.h"
#include "core/ledger/ledger.h"
#include "core/ledger/stored_entries.h"
#include "housekeeping/repairs/housekeeping_change_aclen.h"
#include "housekeeping/repairs/housekeeping_change_acno.h"
#include "housekeeping/repairs/housekeeping_fix_account_type_numbers.h"
#include "housekeeping/repairs/repost_screen.h"
#include "printing/preview.h"
#include "support/sizes.h"

namespace housekeeping {
namespace {

using core::Button;
using core::Member;
using core::selectedClient;
using testing::Contains;
using testing::HasSubstr;

const QString Journal = "HOUSEKEEPING_REPOST_JOURNAL_ENTRIES",
              Cash = "HOUSEKEEPING_REPOST_CASH_TRANSACTIONS", Length = "HOUSEKEEPING_CHANGE_ACLEN",
              Number = "HOUSEKEEPING_CHANGE_ACNO", Types = "HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS";

struct Repairs : AtHousekeeping {
    void repost(const QString& name) {
        run(name, {{name, [&] { press("cmdOK"); }}});
    }
    void noteReport() {
        thenInPreview([&](printing::Preview& preview) { report = linesOf(preview.job.pages); });
    }
    template <class T>
    void setAccount(const char* ACNO, const char* field, const T& value) {
        setField(stem, Member::COA, recordOf(stem, ACNO), field, value);
    }
    void expectTypesListed() {
        answers.expect("RE-ASSIGN ACCOUNT TYPE NUMBERS?", Button::Yes);
        answers.expect("SOME ACCOUNT TYPE NUMBERS COULD NOT BE RE-ASSIGNED!");
    }

    ReportLines report;
};

TEST_F(Repairs, TheirScreensHaveRoom) {
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_REPOST_JOURNAL_ENTRIES>(); });
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_REPOST_CASH_TRANSACTIONS>(); });
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_CHANGE_ACLEN>(); });
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_CHANGE_ACNO>(); });
    setAccount("4001", "ACTYPE", "Revenue");
    expectRoomForAll([&] {
        expectTypesListed();
        return std::make_unique<HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS>();
    });
}

TEST_F(Repairs, RepostingReportsWhatItCouldNotPost) {
    setField(stem, Member::JTD, 1, "AMT", units(3999));
    setField(stem, Member::CTD, 2, "ACNO", "7777");
    const std::string before = stateOf(stem);
    answers.expect("RE-POST JOURNAL ENTIRES?", Button::No);
    repost(Journal);
    EXPECT_EQ(stateOf(stem), before);

    answers.expect("RE-POST JOURNAL ENTIRES?", Button::Yes),
        answers.expect("JOURNAL ENTRIES NOT POSTED!");
    noteReport(), repost(Journal);
    EXPECT_THAT(report,
                testing::IsSupersetOf({"Results from Re-Posting Journal Entries",
                                       "AJE001 | Depreciation for the year | Out of Balance"}));
    EXPECT_EQ(accountIn(stem, "6003", "JE1"), "0.00");
    EXPECT_EQ(accountIn(stem, "1001", "TR1"), "17000.00");

    answers.expect("RE-POST CASH TRANSACTIONS?", Button::Yes),
        answers.expect("SOME TRANSACTIONS NOT POSTED!");
    noteReport(), repost(Cash);
    EXPECT_THAT(report, Contains("101 | Invoices of December 2023 | Bad Account Numbers 7777"));
    EXPECT_EQ(accountIn(stem, "1001", "TR1 EB1"), "13500.00 25500.00");
}

TEST_F(Repairs, TheBankAccountGetsAnotherNumberAndKeepsItsJournals) {
    const Visit picksFirst = {"LOOKUP_TWO_FIELDS", [&] { press("cmdSelect"); }};
    setField(stem, Member::COPRO, 1, "ACLEN", 6),
        setField(stem, Member::COPRO, 1, "ACPIC", "9999-9");
    core::loadProfileOf(stem);
    setAccount("1002", "ACNO", "1002-1");
    const auto changes = [&] {
        answers.expect("ACCOUNT NUMBER NOT SELECTED!"), press("cmdOK");
        EXPECT_EQ(cursor(), "cmdLU_ACNO");
        press("cmdLU_ACNO");
        EXPECT_EQ(text("txtACName"), "Cash in Bank");
        EXPECT_EQ(cursor(), "txtNewACNO");
        control<classes::a_textbox>("txtNewACNO")->setText("    -");
        answers.expect("NEW ACCOUNT NUMBER NOT ENTERED!"), press("cmdOK");
        control<classes::a_textbox>("txtNewACNO")->setText("1002-1");
        answers.expect("ACCOUNT NUMBER ALREADY EXISTS!"), press("cmdOK");
        control<QLineEdit>("txtNewACNO")->selectAll(), type("10005");
        answers.expect("CONFIRM:  CHANGE ACCOUNT NUMBER?", Button::No), press("cmdOK");
        answers.expect("CONFIRM:  CHANGE ACCOUNT NUMBER?", Button::Yes);
        answers.expect("CHANGE MORE ACCOUNT NUMBERS?", Button::Yes), press("cmdOK");
        EXPECT_THAT(lastMessage(), HasSubstr("1001 successfully changed to 1000-5!"));
        EXPECT_EQ(cursor(), "cmdLU_ACNO");
        answers.expect("NEW ACCOUNT NUMBER NOT ENTERED!"), press("cmdOK");
        press("cmdCancel");
    };
    run(Number, {{Number, changes}, picksFirst});

    EXPECT_EQ(accountIn(stem, "1000-5", "EB1"), "29000.00");
    for (const char* JCODE : {"02", "03"})
        EXPECT_EQ(core::Ledger(stem).cashAccount(JCODE), "1000-5");
    const core::StoredEntries cash(stem, core::EntryKind::Receipt);
    for (const core::Entry& entry : cash.entries())
        EXPECT_LT(bankLineOf(entry, "1000-5"), entry.lines.size());
    const auto balances = [&] {
        std::string all;
        for (const char* ACNO : {"1000-5", "1003", "2001", "4001", "6003", "9001"})
            all += accountIn(stem, ACNO, "TR1 JE1 EB1 TR2 JE2 EB2") + '\n';
        return all;
    };
    const std::string before = balances();
    answers.expect("RE-POST CASH TRANSACTIONS?", Button::Yes), repost(Cash);
    answers.expect("RE-POST JOURNAL ENTIRES?", Button::Yes), repost(Journal);
    EXPECT_EQ(balances(), before);
}

TEST_F(Repairs, TheLengthChangesUnlessNumbersWouldClash) {
    const auto changeTo = [&](const char* length, const char* format, bool closes) {
        run(Length, {{Length,
                      [&] {
                          type("spnNewACLen", length), key(Qt::Key_Tab);
                          EXPECT_EQ(text("txtACPic"), format);
                          press("cmdOK");
                          if (!closes) press("cmdCancel");
                      }},
                     skipsBackup()});
    };
    const auto agrees = [&](bool reduces, const char* outcome) {
        if (reduces) answers.expect("REDUCE LENGTH OF ACCOUNT NUMBER FIELD?", Button::Yes);
        answers.expect("CONFIRM:  CHANGE ACCOUNT LENGTH?", Button::Yes), answers.expect(outcome);
    };
    answers.expect("NEW AND CURRENT ACCOUNT LENGTH ARE THE SAME!");
    run(Length, {{Length, [&] {
                      control("cmdOK")->setFocus(), press("cmdOK");
                      EXPECT_EQ(cursor(), "spnNewACLen");
                      press("cmdCancel");
                  }}});

    setAccount("1002", "ACNO", "1002-IMP");
    const std::string before = stateOf(stem);
    agrees(true, "ACCOUNT FIELD LENGTH NOT CHANGED!"), changeTo("3", "999", false);
    EXPECT_THAT(lastMessage(), HasSubstr("\n1001\n1002-IMP\n1003\n"));
    EXPECT_EQ(stateOf(stem), before);

    agrees(false, "ACCOUNT FIELD LENGTH SUCCESSFULLY CHANGED!");
    answers.expect("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!"), changeTo("6", "9999XX", true);
    EXPECT_THAT(lastMessage(), HasSubstr("\n1002-IMP - Petty Cash\n"));
    EXPECT_EQ(selectedClient().gcACPIC, "9999XX");
    EXPECT_EQ(accountIn(stem, "1002-IMP", "ACNO"), "1002-IMP");

    // What a colleague enters after the backup is not in it.
    answers.expect("REDUCE LENGTH OF ACCOUNT NUMBER FIELD?", Button::Yes);
    answers.expect("CONFIRM:  CHANGE ACCOUNT LENGTH?", Button::Yes);
    answers.meanwhile = [&] { setAccount("1003", "ACNO", "1003-B"); };
    EXPECT_THROW(changeTo("5", "9999X", false), tables::TableError);
    EXPECT_EQ(accountIn(stem, "1003-B", "ACNO"), "1003-B");
    setAccount("1003-B", "ACNO", "1003");

    // A colleague has made it 9: what looks longer here would cut.
    setField(stem, Member::COPRO, 1, "ACLEN", 9);
    agrees(false, "ACCOUNT FIELD LENGTH NOT CHANGED!"), changeTo("7", "9999XXX", true);
    EXPECT_EQ(selectedClient().gnACLEN, 9);
    agrees(true, "ACCOUNT FIELD LENGTH SUCCESSFULLY CHANGED!"), changeTo("6", "9999XX", true);
    EXPECT_EQ(accountIn(stem, "1002-I", "ACNO"), "1002-I");

    setAccount("1003", "ACNO", "A003");
    agrees(false, "ACCOUNT FIELD LENGTH SUCCESSFULLY CHANGED!");
    answers.expect("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!"), changeTo("7", "9999XXX", true);
    EXPECT_THAT(lastMessage(), HasSubstr("\nA003 - Accounts Receivable\n"));
}

TEST_F(Repairs, TypesGetTheirNumbersAndUnknownOnesAreListed) {
    setAccount("1001", "ACTNO", 170);
    setAccount("1002", "ACTYPE", ""), setAccount("1002", "ACTNO", 77);
    answers.expect("RE-ASSIGN ACCOUNT TYPE NUMBERS?", Button::No), run(Types);
    EXPECT_EQ(accountIn(stem, "1001", "ACTNO"), "170");
    answers.expect("RE-ASSIGN ACCOUNT TYPE NUMBERS?", Button::Yes);
    answers.expect("ACCOUNT TYPE NUMBERS UPDATED!"), run(Types);
    EXPECT_EQ(accountIn(stem, "1001", "ACTNO") + accountIn(stem, "1002", "ACTNO"), "1077");

    setAccount("4001", "ACTYPE", "Income");
    expectTypesListed();
    run(Types, {{Types, [&] {
                     EXPECT_EQ(control<classes::a_grid>("grdAccounts")->model()->rowCount(), 1);
                     noteReport(), press("cmdPrint"), press("cmdOK");
                 }}});
    EXPECT_THAT(report, Contains("4001 | Sales | Income"));
}

TEST_F(Repairs, TypesOfOldChartsAreFixed) {
    for (const auto& [ACNO, type] : {std::pair("4001", "Income - All"),
                                     {"6001", "Expenses - All kinds"},
                                     {"9001", "Income Taxes - Federal"}})
        setAccount(ACNO, "ACTYPE", type), setAccount(ACNO, "ACTNO", 1);
    answers.expect("PROCEED WITH ACCOUNT TYPES FIX?", Button::Yes);
    answers.expect("Open", stem + ".B2"), answers.expect("ALL ACCOUNT TYPES FIXED!");
    run("fix_account_types");
    EXPECT_EQ(accountIn(stem, "4001", "ACTYPE ACTNO"), "Income - Sales 1");
    EXPECT_EQ(accountIn(stem, "6001", "ACTYPE ACTNO"), "Expenses - Operating 170");
    EXPECT_EQ(accountIn(stem, "9001", "ACTNO"), "190");
    // 4001, three costs of goods, sixteen expenses, 7001 and two taxes.
    EXPECT_EQ(lastMessage(), "There were  23 account types fixed!");
}

TEST_F(Repairs, ReferencesAreRemovedFromWhoeverIsSelectedAtTheClick) {
    setAccount("1001", "WPREF2", "A-1");
    selectedClient().glFileSelected = false;
    run("HOUSEKEEPING_REMOVE_WP_REF");
    auto* const removal = control<QDialog>("HOUSEKEEPING_REMOVE_WP_REF");
    answers.expect("YOU DO NOT HAVE A FILE SELECTED!"), press("cmdRemove");

    selectClient(stem);
    run(Journal, {{Journal, [&] { press("cmdRemove"), key(Qt::Key_Escape); }}});
    {
        const tables::Table held = openMember(stem, Member::COA, {.exclusive = true});
        answers.expect("ERROR ENCOUNTERED!"), press("cmdRemove");
    }
    EXPECT_EQ(accountIn(stem, "1001", "WPREF2"), "A-1");
    EXPECT_TRUE(removal->isVisible());
    answers.expect("WORKPAPER REFERENCE NUMBERS REMOMVED"), press("cmdRemove");
    EXPECT_EQ(accountIn(stem, "1001", "WPREF2"), "");
    EXPECT_FALSE(removal->isVisible());
}

}  // namespace
}  // namespace housekeeping
