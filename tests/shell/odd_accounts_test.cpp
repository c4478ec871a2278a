// What older releases have left in a chart: an account without a type, and a number that stands twice.
// Every screen that lists or classifies accounts shows them, and writes to the one that is meant.
#include "accounts/summary/file_account_summary.h"
#include "classification/assign/file_account_assign_group_codes.h"
#include "classification/assign/file_account_assign_groups.h"
#include "classification/assign/file_account_assign_subgroups.h"
#include "classification/assign/file_account_assign_types.h"
#include "classification/groups/file_groups_add_edit.h"
#include "classification/quick_entry/file_quick_entry_beg_balances.h"
#include "classification/quick_entry/file_quick_entry_beg_balances2.h"
#include "classification/quick_entry/file_quick_entry_wp_refs.h"
#include "classification/quick_entry/file_quick_entry_wp_refs3.h"
#include "shell/chart_of_accounts.h"
#include "support/at_sample.h"
#include "transactions/adjustment/file_account_add_edit_grid_adj.h"

namespace classification {
namespace {

// The chart begins with 1001 Cash in Bank and 1001 Twin, which has the same key too, and no type.
struct OddAccounts : AtSample {
    using Form = classes::a_form;

    OddAccounts() {
        const auto set = [&](const char* field, const auto& value) {
            setField(stem, core::Member::COA, twin, field, value);
        };
        set("ACNO", "1001"), set("ACNA", "Twin"), set("PK", stored("1001", "PK").toInt());
        set("ACTYPE", ""), set("ACTNO", tables::Value());
    }
    // Of the first account, and of its twin.
    std::string both(const QByteArray& field) const {
        const tables::Table COA = chart();
        return (stored("1001", field) + '|' + COA.record(twin).text(COA.field(field)).trimmed())
            .toStdString();
    }
    void markTwin() { control("grdAccounts")->setFocus(), key(Qt::Key_Down), key(Qt::Key_Space); }
    void assignToTwin(const char* code) {
        press("cmdNew"), type(code), press("cmdNew"), markTwin(), press("cmdAssign");
    }

    const tables::RecordNumber twin = recordOf("1002");
};

TEST_F(OddAccounts, TheTrialBalanceLeadsToTheRowsOwnAccountAndBack) {
    then([&](Form&) {
        key(Qt::Key_Down);
        then([&](Form&) {
            EXPECT_EQ(text("txtACName"), "Twin");
            control<QLineEdit>("txtACName")->selectAll(), type("txtACName", "Second"), alt('S');
            then([&](Form&) {
                EXPECT_TRUE(row("gridACCOUNTS").startsWith("1001|Second|"));
                then([&](Form&) {
                    alt('C'), alt('P');
                    then([&](Form&) {
                        EXPECT_TRUE(row("gridACCOUNTS").startsWith("1001|Cash in Bank|"));
                        alt('Q');
                    });
                    alt('B');
                });
                alt('E');
            });
            alt('B');
        });
        alt('E');
    });
    shell::chart_of_accounts(accounts::COA_GRID);
    EXPECT_EQ(both("ACNA"), "Cash in Bank|Second");
}

TEST_F(OddAccounts, TheSummaryListsAndPrintsBoth) {
    accounts::FILE_ACCOUNT_SUMMARY screen;
    in(screen, [&] {
        EXPECT_EQ(column("grdSummary", 1).mid(0, 2).join('|'), "Twin|Cash in Bank");
        pick("cboInclude", 3), press("cmdPrint");
        EXPECT_EQ(column("grdSummary", 1).join('|'), "Cash in Bank|Twin");
    });
    EXPECT_EQ(printers.jobs.size(), 1u);
}

TEST_F(OddAccounts, OnlyTheMarkedOneIsClassified) {
    FILE_ACCOUNT_ASSIGN_SUBGROUPS subGroups;
    in(subGroups, [&] { assignToTwin("petty"); });
    EXPECT_EQ(both("G1S"), "|PETTY");

    FILE_ACCOUNT_ASSIGN_GROUP_CODES codes;
    in(codes, [&] {
        assignToTwin("other");
        EXPECT_EQ(column("grdAccounts", 3).mid(0, 2).join('|'), "CASH|OTHER");
    });
    EXPECT_EQ(both("G1") + both("G1S"), "CASH|OTHER|");

    FILE_ACCOUNT_ASSIGN_GROUPS_2 older(2);
    in(older, [&] { press("cmdAddtoGrid"), assignToTwin("second"); });
    EXPECT_EQ(both("G2"), "|SECOND");

    FILE_ACCOUNT_ASSIGN_TYPES types;
    in(types, [&] {
        EXPECT_EQ(column("grdAccounts", 2)[1], "");
        pick("cboACType", 1), markTwin(), press("cmdAssign");
    });
    EXPECT_EQ(both("ACTNO"), "10|20");
}

TEST_F(OddAccounts, BothFollowTheirCodeInTheCatalogue) {
    FILE_GROUPS_ADD_EDIT screen("CASH");
    in(screen, [&] {
        press("cmdEdit"), type("bank"), press("cmdEdit");
        EXPECT_EQ(both("G1"), "BANK|BANK");
        answers.expect("DELETE GROUP CODE?", core::Button::Yes);
        answers.expect("DELETE GROUP CODE", core::Button::Yes), press("cmdDelete");
    });
    EXPECT_EQ(both("G1"), "|");
}

TEST_F(OddAccounts, EachGetsItsOwnReference) {
    FILE_QUICK_ENTRY_WP_REFS3 grid;
    in(grid, [&] { type("A\r\rB\r"); });
    EXPECT_EQ(both("WPREF1"), "A|B");

    FILE_QUICK_ENTRY_WP_REFS single;
    in(single, [&] { type("C\rD\r"); });
    EXPECT_EQ(both("WPREF1"), "C|D");
}

TEST_F(OddAccounts, EachGetsItsOwnBalance) {
    FILE_QUICK_ENTRY_BEG_BALANCES2 sided;
    in(sided, [&] { type("n50\r"); });
    EXPECT_EQ(both("BB1"), "12000.00|50.00");

    FILE_QUICK_ENTRY_BEG_BALANCES signedOne;
    in(signedOne, [&] {
        type("\r-7\r");
        EXPECT_EQ(texts("txtACNO txtBSNI txtISNI"), "1003|-7.00|0.00");
    });
    EXPECT_EQ(both("BB1"), "12000.00|-7.00");
}

TEST_F(OddAccounts, TheSecondOneIsEditedUnderItsNumber) {
    FILE_QUICK_ENTRY_WP_REFS screen;
    in(screen, [&] {
        press("cmdNext");
        then([&](Form&) {
            answers.expect("NO ACCOUNT TYPE SELECTED!"), press("cmdSave");
            pick("cboACType", 1);
            answers.expect("SAVE CHANGES?", core::Button::Yes), press("cmdSave");
        });
        press("cmdEdit");
        EXPECT_EQ(text("txtACName"), "Twin");
    });
    EXPECT_EQ(both("ACTNO"), "10|20");
}

TEST_F(OddAccounts, AQuickAdjustmentIsPostedToTheFirstOneOnly) {
    store("6014", "ACTYPE", ""), store("6014", "ACTNO", tables::Value());
    transactions::FILE_ACCOUNT_ADD_EDIT_GRID_ADJ screen(stem, "1001");
    in(screen, [&] {
        control<classes::a_entrygrid>("grdEntries")->go(0);
        type("\r5\r6014\r\r\r");
        answers.expect("SAVE JOURNAL ENTRY?", core::Button::Yes), press("cmdSave");
    });
    EXPECT_EQ(stored("1001", "JE1") + stored("6014", "JE1"), "5.00-5.00");
    EXPECT_TRUE(chart().record(twin).money(chart().field("JE1")).isZero());
}

}  // namespace
}  // namespace classification
