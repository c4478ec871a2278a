#include "chart.h"
#include "reports/general_ledger/rpt_general_ledger.h"
#include "support/sizes.h"

namespace {

using namespace testing;
using core::Member;
using reports::RPT_GENERAL_LEDGER;

struct GeneralLedger : WithChart {
    ReportLines print(const std::function<void()>& steps = {}) {
        RPT_GENERAL_LEDGER screen("General Ledger");
        return printed(screen, steps);
    }
    void enter(const char* picker, const char* date) {
        control<classes::a_cntdatepicker>(picker)->txtDate->setFocus();
        type(date), type("\t");
    }
    void empty(const char* picker) {
        control<classes::a_cntdatepicker>(picker)->txtDate->setFocus();
        key(Qt::Key_Delete), type("\t");
    }
};

TEST_F(GeneralLedger, OfTheWorkedYear) {
    takeWorkedYear();
    const ReportLines year = print([&] { pick("cboBook", 1); });
    EXPECT_EQ(year.front(), "GENERAL LEDGER .. 01/01/2024 TO 12/31/2024");
    EXPECT_EQ(year.back(), "Total All Accounts | 105,382.40 | 105,382.40 | 0.00");

    const ReportLines december = print(
        [&] { pick("cboBook", 1), type("txtEnd", "1001\t"), enter("cntStartDate", "120124"); });
    EXPECT_THAT(std::span(december).subspan(3),
                ElementsAre("1001  Cash in Bank", "12/01/2024 | Opening Balance | 26,523.25", _, _,
                            _, _, _, _, "Closing Balance | 5,477.90 | 5,460.70 | 26,540.45", _));
    expectRoomForAll([] { return std::make_unique<RPT_GENERAL_LEDGER>("General Ledger"); });
}

TEST_F(GeneralLedger, WithoutDatesHasAllThatWasEverPosted) {
    addAccounts("BB1", {"1 | Cash | 10 | 100"});
    addEntries(
        {"1 | 01 | A | 100 | 1 | Early | 2024-03-01", "2 | 01 | B | 100 | 1 | Late | 2026-03-01"},
        {"1 | 1 | 1 | 5", "2 | 2 | 1 | 7"});
    const auto without = [&](std::initializer_list<const char*> pickers) {
        ReportLines lines = print([&] {
            for (const char* picker : pickers)
                empty(picker);
        });
        lines.erase(lines.begin() + 1, lines.begin() + 4);
        lines.pop_back();
        return lines;
    };
    const auto early = "03/01/2024 | 01 | A | Early | 5.00 | 105.00",
               late = "03/01/2026 | 01 | B | Late | 7.00 | 112.00";
    EXPECT_THAT(without({"cntStartDate", "cntEndDate"}),
                ElementsAre("GENERAL LEDGER .. BEGINNING TO END", "Opening Balance | 100.00", early,
                            late, "Closing Balance | 12.00 | 0.00 | 112.00"));
    EXPECT_THAT(without({"cntStartDate"}),
                ElementsAre("GENERAL LEDGER .. BEGINNING TO 12/31/2025", "Opening Balance | 100.00",
                            early, "Closing Balance | 5.00 | 0.00 | 105.00"));
    EXPECT_THAT(without({"cntEndDate"}), ElementsAre("GENERAL LEDGER .. 01/01/2025 TO END",
                                                     "01/01/2025 | Opening Balance | 105.00", late,
                                                     "Closing Balance | 7.00 | 0.00 | 112.00"));
}

TEST_F(GeneralLedger, HasEveryLineOnceAndInItsOrder) {
    addAccounts("BB1", {"B1 | Idle | 0 | 0", "a1 | Cash | 10 | 100"});
    add(Member::CTH, "HTNO JCODE REFNO POST2BOOK PAYEE DESC DATE",
        {"1 | 02 | R | 100 | Ann | Header | 2025-03-01", "1 | 02 | Twin | 100 | | | 2025-03-01",
         "2 | 02 | Undated | 100", "3 | 02 | Late | 100 | | | 2026-01-01",
         "4 | 02 | Other book | 010 | | | 2025-03-01"});
    add(Member::CTD, "HTNO DTNO ACNO AMT DESC",
        {"1 | 9 | A1 | 2 | Own", "1 | 8 | a1 | 1", "2 | 1 | A1 | 1000", "2 | 2 | Ax | 5",
         "3 | 3 | A1 | 5", "4 | 4 | A1 | 5", "7 | 5 | A1 | 5"});
    addEntries(
        {"1 | 01 | R | 100 | 1 | Same | 2025-03-01", "2 | 01 | Q | 100 | 1 | Sooner | 2025-03-01",
         "3 | 01 | A | 100 | 0 | Unposted | 2024-03-01",
         "4 | 01 | Z | 100 | 1 | First | 2025-01-01"},
        {"1 | 1 | A1 | -4", "2 | 2 | A1 | 8", "3 | 3 | A1 | 5", "4 | 4 | A1 | 16",
         "4 | 5 | Ax | 3"});
    const ReportLines lines = print();
    EXPECT_THAT(std::span(lines).subspan(3),
                ElementsAre("a1  Cash", "01/01/2025 | Opening Balance | 1,100.00",
                            "01/01/2025 | 01 | Z | First | 16.00 | 1,116.00",
                            "03/01/2025 | 01 | Q | Sooner | 8.00 | 1,124.00",
                            "03/01/2025 | 02 | R | Ann | Header | 1.00 | 1,125.00",
                            "03/01/2025 | 02 | R | Ann | Own | 2.00 | 1,127.00",
                            "03/01/2025 | 01 | R | Same | 4.00 | 1,123.00",
                            "Closing Balance | 27.00 | 4.00 | 1,123.00", "Ax",
                            "01/01/2025 | 01 | Z | First | 3.00 | 3.00", _, "B1  Idle",
                            "01/01/2025 | Opening Balance | 0.00", _,
                            "Total All Accounts | 30.00 | 4.00 | 1,126.00"));
}

TEST_F(GeneralLedger, ARangeTheWrongWayRoundHasNoData) {
    const auto expectNothing = [&](const std::function<void()>& steps) {
        answers.expect("NO DATA TO PRINT!");
        EXPECT_THAT(print(steps), IsEmpty());
    };
    expectNothing({});
    addAccounts("", {"1000 | Cash | 10", "2000 | Loan | 50"});
    expectNothing([&] { type("txtBeg", "2000\t1000\t"); });
    expectNothing([&] { type("txtEnd", "1\t"); });
    expectNothing([&] { enter("cntEndDate", "123124"); });
}

}  // namespace
