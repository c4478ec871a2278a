// Cash listings, journal entries and the general ledger.
#include "printed_layout.h"
#include "report_writer/paging.h"

namespace {

using tables::RowList;
using testing::ElementsAre;

struct CashListing : PrintedLayout {
    RowList rows = rowsOf(
        "HTNO_A C(5), REFNO C(15), DATE D, PAYEE C(40), DESC_A C(40), AMT_A N(17,2), POSTED_TO "
        "C(17), "
        "HEADER L, ACNO C(20), ACNA C(40), AMT_B N(17,2), DESC_B C(40)",
        {"1|101|2012-01-05|Acme|Office|100.10|1. TX 3. OT|T|500|Rent |70.10|January",
         "1|101|2012-01-05|Acme|Office|100.10|1. TX 3. OT|F|510|Power|30",
         "2|102|2012-01-31|Bell|      |20    |1. TX      |T|510|Power|20",
         "3|103|2013-01-02|Acme|      |5     |           |T|510|Power|5"});
};

TEST_F(CashListing, CountsATransactionOnceHoweverManyLinesItHas) {
    EXPECT_THAT(said("cash_receipts_listing", rows),
                ElementsAre("101 | 01/05/2012 | Acme | Office | 100.10 | 1. TX 3. OT",
                            "102 | 01/31/2012 | Bell | 20.00 | 1. TX",
                            "103 | 01/02/2013 | Acme | 5.00", "Total | 125.10"));
}

TEST_F(CashListing, ByDateHasDistributionsAndTheMonthsOfEachYearApart) {
    values.set("lnSort", 2);
    values.set("llMonthSub", true);
    values.set("llInclDist", true);
    EXPECT_THAT(
        said("cash_disb_listing", rows),
        ElementsAre("January 2012", "01/05/2012 | 101 | Acme | Office | - | 100.10 | 1. TX 3. OT",
                    "500 | Rent | January | 70.10 | -", "510 | Power | 30.00 | -",
                    "01/31/2012 | 102 | Bell | - | 20.00 | 1. TX", "510 | Power | 20.00 | -",
                    "Total January 2012 | 120.10 | 120.10", "January 2013",
                    "01/02/2013 | 103 | Acme | - | 5.00", "510 | Power | 5.00 | -",
                    "Total January 2013 | 5.00 | 5.00", "Total | 125.10 | 125.10"));
}

TEST_F(CashListing, ByPayeeAddsUpTheLinesOfEachAccount) {
    EXPECT_THAT(said("cash_disb_payee", rows.sort("ACNO, PAYEE")),
                ElementsAre("500  Rent", "Acme | 01/05/2012 | 101 | 70.10", "Total Acme | 70.10",
                            "Total 500  Rent | 70.10", "510  Power",
                            "Acme | 01/05/2012 | 101 | 30.00", "Acme | 01/02/2013 | 103 | 5.00",
                            "Total Acme | 35.00", "Bell | 01/31/2012 | 102 | 20.00",
                            "Total Bell | 20.00", "Total 510  Power | 55.00", "Total | 125.10"));
}

TEST_F(CashListing, ShadesATransactionAsOneAndNeverDividesItBetweenPages) {
    RowList many(rows.columns());
    for (int line = 0; line < 7 * 40; ++line) {
        RowList::Row& row = many.add() = rows[line % 7 == 0 ? 0 : 1];
        row.set("HTNO_A", QString::number(line / 7));
    }
    values.set("llInclDist", true);
    report_writer::Layout layout = layouts::layoutNamed("cash_disb_listing", values).value();
    layout.shaded = true;
    const report_writer::Pages pages(layout, many);

    ASSERT_GT(pages.count(), 3);
    for (const auto& page : pages.paging().pages)
        EXPECT_EQ(page.front().line->style, report_writer::Style::Plain);
    for (int line = 0; line < 8 * 40; ++line)
        ASSERT_EQ(pages.report().lines[line].shaded, line / 8 % 2 == 1) << line;
}

struct JournalEntries : PrintedLayout {
    RowList rows = rowsOf(
        "HTNO C(5), REFNO C(15), DATE D, JCODE C(2), DESC C(150), ACNO C(20), ACNA C(40), AMT "
        "N(17,2), "
        "POST L, NOTES C(250), STATUS L",
        {"7|AJE1|2012-12-31|01|Accrual|200|Payables|-30.50|T|See the lease|T",
         "7|AJE1|2012-12-31|01|Accrual|500|Rent    | 30.50|T|See the lease|T",
         "3|AJE1|2012-12-30|02|Draft  |100|Cash    |  4   |T",
         "3|AJE1|2012-12-30|02|Draft  |999|        | -3   |T"});
};

TEST_F(JournalEntries, HaveDescriptionAndNotesOnceAndAMarkWhenNotPosted) {
    EXPECT_THAT(said("journal_entries", rows),
                ElementsAre("AJE1 | 12/31/2012 | 01 | Accrual", "See the lease",
                            "200 | Payables | - | 30.50", "500 | Rent | 30.50 | -", "30.50 | 30.50",
                            "AJE1 | 12/30/2012 | 02 | Draft | NOT POSTED", "100 | Cash | 4.00 | -",
                            "999 | - | 3.00", "4.00 | 3.00", "Total All Entries | 34.50 | 33.50"));
}

TEST_F(JournalEntries, TheirSummaryHasOneTotal) {
    EXPECT_THAT(said("journal_entries_summary", rows),
                ElementsAre("AJE1 | 12/31/2012 | 01 | Accrual", "200 | Payables | - | 30.50",
                            "500 | Rent | 30.50 | -", "AJE1 | 12/30/2012 | 02 | Draft",
                            "100 | Cash | 4.00 | -", "999 | - | 3.00",
                            "Total All Entries | 34.50 | 33.50"));
}

struct GeneralLedger : PrintedLayout {};

TEST_F(GeneralLedger, RunsFromEachOpeningBalanceWhichIsNeitherDebitNorCredit) {
    const RowList rows = rowsOf(
        "ACNO C(20), ACNA C(40), RECTYPE C(1), AMT N(17,2), DATE D, JCODE C(2), REFNO C(15), "
        "PAYEE C(40), DESC C(60)",
        {"100|Cash|A| 100   |2012-01-01", "100|Cash|B|-130.25|2012-02-01|03|101|Acme|Rent",
         "100|Cash|B|  40   |2012-03-01|01|AJE1||Refund", "300|Capital|A|-100|2012-01-01",
         "999||B|90.25|2012-02-01|03|101|Acme|Rent"});
    EXPECT_THAT(said("general_ledger", rows),
                ElementsAre("100  Cash", "01/01/2012 | Opening Balance | - | - | 100.00",
                            "02/01/2012 | 03 | 101 | Acme | Rent | - | 130.25 | (30.25)",
                            "03/01/2012 | 01 | AJE1 | Refund | 40.00 | - | 9.75",
                            "Closing Balance | 40.00 | 130.25 | 9.75", "300  Capital",
                            "01/01/2012 | Opening Balance | - | - | (100.00)",
                            "Closing Balance | 0.00 | 0.00 | (100.00)", "999",
                            "02/01/2012 | 03 | 101 | Acme | Rent | 90.25 | - | 90.25",
                            "Closing Balance | 90.25 | 0.00 | 90.25",
                            "Total All Accounts | 130.25 | 130.25 | 0.00"));
}

}  // namespace
