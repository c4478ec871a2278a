// The lists and records that do more than show their fields.
#include "printed_layout.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct Lists : PrintedLayout {};

TEST_F(Lists, OfMissingCashFlowSectionsHaveOnlyAccountsWithoutOne) {
    EXPECT_THAT(said("cash_flow_missing_sections",
                     rowsOf("ACNO C(20), ACNA C(40), ACTYPE C(35), CASHFLOW C(1)",
                            {"100|Cash|Assets|C", "200|Loan|Liabilities", "|Net Income|Equity"})),
                ElementsAre("200 | Loan | Liabilities"));
}

TEST_F(Lists, OfNewAccountsShowTypesAndRemindOfThemAsAsked) {
    const auto rows =
        rowsOf("ACNO C(20), ACNA C(40), ACTYPE C(35), BB N(15,2)", {"200|Loan|Liabilities|-5"});
    const auto head = [&] {
        return pagesOf("import_chart_of_accounts_new", rows)
            .report()
            .headings.join('\n')
            .toStdString();
    };
    EXPECT_THAT(said("import_chart_of_accounts_new", rows), ElementsAre("200 | Loan | (5.00)"));
    EXPECT_THAT(said("import_chart_of_accounts_new_ATB", rows),
                ElementsAre("200 | Loan | Liabilities | (5.00)"));
    EXPECT_THAT(head(), Not(HasSubstr("review")));
    values.set("llAssignMsg", true);
    EXPECT_THAT(head(), HasSubstr("review the account types"));
}

TEST_F(Lists, OfEntriesNotPostedCloseUpPaddedAccountNumbers) {
    EXPECT_THAT(said("Journal_Entries_Not_Posted",
                     rowsOf("refno C(15), desc C(60), problem C(80)",
                            {"AJE1|Accrual|Bad Account Numbers 998                 , 999"})),
                ElementsAre("AJE1 | Accrual | Bad Account Numbers 998, 999"));
}

struct Records : PrintedLayout {};

TEST_F(Records, OfAnErrorTakeAllFromTheRunAndOnlyTheUsersHasHisReply) {
    values.set("lnErrorNo", 1234);
    values.set("lcErrorMsg", "No such field");
    values.set("lcErrorMsg2", "saving");
    values.set("lcProc", "post");
    values.set("lnLineNo", 56);
    values.set("lcName", "Pat");
    values.set("lcPhoneNumber", "(555)555-0101");
    values.set("lcFaxNumber", "(555)555-0102");
    values.set("lcEmail", "pat@example.com");
    values.set("lcInfo", "I pressed Save.");
    const auto row = rowsOf("errorfield C(10)", {""});
    ReportLines lines = {"Error",           "Error Number | 1234", "Error Message | No such field",
                         "Syntax | saving", "Procedure | post",    "Line Number | 56"};
    EXPECT_EQ(said("error_report_developer", row), lines);
    lines.insert(lines.end(),
                 {"Reply to", "Name | Pat", "Phone | (555)555-0101", "Fax | (555)555-0102",
                  "Email Address | pat@example.com", "Comments", "I pressed Save."});
    EXPECT_EQ(said("Error_Report", row), lines);
}

}  // namespace
