#include "chart.h"
#include "reports/adjusted/rpt_lead_schedules.h"
#include "support/sizes.h"

namespace {

using namespace testing;
using reports::RPT_LEAD_SCHEDULES;

struct LeadSchedules : WithChart {
    ReportLines print(const std::function<void()>& steps = {}) {
        RPT_LEAD_SCHEDULES screen;
        return printed(screen, steps);
    }
    void addChart() {
        addAccounts("G1 G2", {"1 | a | 10 | Z | X", "2 | b | 10 | | ", "3 | c | 50 | M | ",
                              "4 | d | 130 | A | ", "5 | e | 10 | M | "});
    }
    std::string numbers(const std::function<void()>& steps) {
        std::string all;
        for (const std::string& line : print(steps))
            if (line.find(" | ") == 1) all += line[0];
        return all;
    }
    int pages() { return printers.jobs.back().job.pages.count(); }
};

TEST_F(LeadSchedules, OfTheWorkedYear) {
    takeWorkedYear();
    setField(stem, core::Member::COA, 13, "NOTES", "Agreed to the open items");
    EXPECT_THAT(print([&] { pick("cboBook", 1); }),
                AllOf(Contains("Total Assets - Current | 20,000.00 | 28,540.45"),
                      Contains("Agreed to the open items"), Not(Contains(HasSubstr("AJE"))),
                      Not(Contains(HasSubstr("4001")))));
    EXPECT_EQ(pages(), 11);
    const ReportLines lines = print([&] { pick("cboBook", 1), press("opgFormat_2"); });
    const auto payable = std::ranges::find(
        lines, "2001 | Accounts Payable | (9,000.00) | (9,000.00) | (120.45) | AJE003");
    ASSERT_NE(payable, lines.end());
    EXPECT_THAT(std::span(payable + 1, 2),
                ElementsAre("(800.10) | AJE004 | (9,920.55)", "Agreed to the open items"));
    expectRoomForAll([] { return std::make_unique<RPT_LEAD_SCHEDULES>(); });
}

TEST_F(LeadSchedules, TakeTheAccountsThatAreAskedFor) {
    addChart();
    EXPECT_EQ(numbers({}), "1253");
    EXPECT_EQ(numbers([&] { press("opgInclude_2"), press("opgFormat_2"); }), "25134");
    EXPECT_EQ(numbers([&] { press("opgGroupBy_2"), press("opgInclude_2"); }), "24351");
    EXPECT_EQ(pages(), 4);
    const auto range = [&](int first, int last) {
        press("opgGroupBy_2"), press("opgInclude_3"), pick("cboBeg", first), pick("cboEnd", last);
    };
    EXPECT_EQ(numbers([&] { range(0, 1); }), "435");
    EXPECT_EQ(pages(), 1);
    EXPECT_EQ(numbers([&] { range(1, 2), press("opgFormat_2"); }), "351");
    EXPECT_EQ(numbers([&] { range(1, 2), pick("cboGroups", 1); }), "1");
    answers.expect("NO DATA TO PRINT!");
    EXPECT_EQ(numbers([&] { range(2, 1); }), "");
    answers.expect("NO DATA TO PRINT!");
    EXPECT_EQ(numbers([&] { range(0, 0), pick("cboGroups", 2); }), "");
}

TEST_F(LeadSchedules, ARangeNeedsGroupCodes) {
    addChart();
    RPT_LEAD_SCHEDULES screen;
    in(screen, [&] {
        const auto enabled = [&] {
            std::string all;
            for (const char* name : {"cboGroups", "opgInclude_3", "cboBeg", "cboEnd"})
                all += control(name)->isEnabled() ? '1' : '0';
            return all;
        };
        EXPECT_EQ(enabled(), "0000");
        press("opgGroupBy_2");
        EXPECT_EQ(enabled(), "1100");
        press("opgInclude_3");
        EXPECT_EQ(enabled(), "1111");
        press("opgInclude_2");
        EXPECT_FALSE(control<QCheckBox>("chkNoPgBreaks")->isChecked());
        press("opgInclude_3"), press("opgGroupBy_1");
        EXPECT_EQ(enabled(), "0000");
        EXPECT_EQ(control<classes::a_optiongroup>("opgInclude")->chosen(), 1);
        EXPECT_FALSE(control<QCheckBox>("chkNoPgBreaks")->isChecked());
    });
}

TEST_F(LeadSchedules, OfANumberThatStandsTwiceTheFirstHasTheAdjustments) {
    addAccounts("PK BB1 EB1", {"1 | First | 10 | 2 | 1 | 8", "1 | Second | 10 | 1 | 2 | 2"});
    addEntries({"1 | 01 | R | 100 | 1"}, {"1 | 1 | 1 | 7"});
    EXPECT_THAT(print([&] { press("opgFormat_2"); }),
                IsSupersetOf({"1 | Second | 0.00 | 2.00 | 2.00",
                              "1 | First | 0.00 | 1.00 | 7.00 | R | 8.00",
                              "Total All Schedules | 0.00 | 3.00 | 7.00 | 10.00"}));
}

}  // namespace
