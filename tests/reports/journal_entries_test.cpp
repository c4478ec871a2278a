#include "chart.h"
#include "clientfiles/information/allocations.h"
#include "core/ledger/ledger.h"
#include "reports/journal_entries/rpt_journal_entries.h"
#include "support/sizes.h"
#include "support/worked_year.h"

namespace {

using namespace testing;
using core::Member;
using reports::ListedEntries;
using reports::RPT_JOURNAL_ENTRIES;

struct JournalEntries : WithChart {
    JournalEntries() {
        addAccounts("", {"1000 | Cash | 10", "3000 | Ann | 80", "3001 | Bob | 80", "3002 | Cy | 80",
                         "4000 | Sales | 130", "A600 | Rent | 170"});
    }
    ReportLines print(const std::function<void()>& steps = {}) {
        RPT_JOURNAL_ENTRIES screen("Journal Entries");
        return printed(screen, steps);
    }
    // The lines of the second part, without headings, entries and total.
    ReportLines summary() {
        print([&] { press("chkSummary"); });
        ReportLines lines = printers.jobs.back().lines;
        std::erase_if(lines, [](const std::string& line) { return !std::isdigit(line[0]); });
        return lines;
    }
};

struct JournalEntriesOfTheYear : WithReports {
    const QString stem = selectWorkedYear();
};

TEST_F(JournalEntriesOfTheYear, AreListedAndClosedToTheirAccounts) {
    clientfiles::Allocations closing(stem);
    closing.rows(), closing.change({"3003", {}, {100, 0}}, {"3001", {}, {20, 0}});
    closing.rows(), closing.add({"3003", {}, {50, 0}});
    closing.rows(), closing.add({"3002", {}, {30, 0}});
    RPT_JOURNAL_ENTRIES screen("Journal Entries");
    printed(screen, [&] { pick("cboBook", 1), press("chkSummary"); });
    ASSERT_EQ(printers.jobs.size(), 2u);
    EXPECT_THAT(printers.jobs[0].lines,
                AllOf(IsSupersetOf({"JOURNAL ENTRIES for BK - FINANCIAL STATEMENTS",
                                    "AJE004 | 12/31/2024 | 01 | Accrued fees",
                                    "6008 | Professional Fees | 800.10",
                                    "Total All Entries | 5,420.55 | 5,420.55"}),
                      Not(Contains(HasSubstr("AJE005")))));
    EXPECT_THAT(printers.jobs[1].lines,
                ElementsAre("SUMMARY JOURNAL ENTRIES for BK - FINANCIAL STATEMENTS", _, _,
                            StartsWith("AJE001"), "1056 | Accumulated Depreciation | 4,000.00",
                            "3003 | Retained Earnings | 2,710.28",
                            "3002 | Paid in Capital | 1,626.17", "3001 | Capital Stock | 1,084.10",
                            StartsWith("AJE002"), _, StartsWith("AJE003"), _, StartsWith("AJE004"),
                            _, "Total All Entries | 5,420.55 | 5,420.55"));
}

TEST_F(JournalEntriesOfTheYear, ThoseThatAreNotInTheBookAreMarked) {
    RPT_JOURNAL_ENTRIES screen;
    ReportLines entries = printed(screen, [&] { press("chkUnposted"), press("chkLandscape"); });
    std::erase_if(entries, [](const std::string& line) { return !line.starts_with("AJE"); });
    const auto unposted = EndsWith("NOT POSTED"), elsewhere = EndsWith("NOT IN THIS BOOK");
    const auto marked = AnyOf(unposted, elsewhere);
    EXPECT_THAT(entries, ElementsAre(Not(marked), elsewhere, Not(marked), elsewhere, unposted));
}

TEST_F(JournalEntriesOfTheYear, OfOtherBooksStayOutOfTheSummary) {
    RPT_JOURNAL_ENTRIES screen;
    printed(screen, [&] { press("chkUnposted"), press("chkSummary"); });
    ReportLines summary = printers.jobs.at(1).lines;
    std::erase_if(summary, [](const std::string& line) { return !line.starts_with("AJE"); });
    EXPECT_THAT(summary, ElementsAre(StartsWith("AJE001"), StartsWith("AJE003"),
                                     StartsWith("AJE005")));  // not posted yet
}

TEST_F(JournalEntriesOfTheYear, MakeOneFileThatIsOpenedOnce) {
    RPT_JOURNAL_ENTRIES screen;
    const QString file = written(screen, [&] { press("chkSummary"); });
    EXPECT_TRUE(file.endsWith("ABC_Journal_Entries.TXT", Qt::CaseInsensitive));
    EXPECT_THAT(readFile(file).toStdString(), ContainsRegex("AJE003.*SUMMARY JOURNAL.*3003"));
}

TEST_F(JournalEntriesOfTheYear, EndWhenTheFileIsCancelled) {
    RPT_JOURNAL_ENTRIES screen;
    in(screen, [&] {
        press("chkSummary"), press("chkToFile");
        then([&](classes::a_form&) { press("cmdCancel"); });
        press("cmdPrint");  // would wait, should the summary ask again
        EXPECT_TRUE(screen.isReleased());
    });
    expectRoomForAll([] { return std::make_unique<RPT_JOURNAL_ENTRIES>("Journal Entries"); });
}

TEST_F(JournalEntries, OddOnesPrintAsTheyAreStored) {
    addEntries({"1 | 01 | B | 100 | 1 | Twin", "2 | 01 | B | 100 | 1 | Other twin",
                "3 | 01 | C | 100 | 0 | Same number, not posted", "3 | 01 | A | 100 | 1 | Counts",
                "3 | 01 | D | 100 | 1 | Same number", "4 | 01 | E | 100 | 1 | No lines"},
               {"1 | 1 | 4000 | -1", "1 | 2 | 1000 | 1", "2 | 3 | 3000 | -2", "2 | 4 | a600 | 2",
                "3 | 5 | 7777 | 3", "9 | 6 | 1000 | 50"});
    const ReportLines lines = print();
    EXPECT_THAT(std::span(lines).subspan(3),
                ElementsAre("A | 01 | Counts", "7777 | 3.00", "3.00 | 0.00", "B | 01 | Twin",
                            "1000 | Cash | 1.00", "4000 | Sales | 1.00", "1.00 | 1.00",
                            "B | 01 | Other twin", "3000 | Ann | 2.00", "a600 | Rent | 2.00",
                            "2.00 | 2.00", "Total All Entries | 6.00 | 3.00"));
}

TEST_F(JournalEntries, OfOneJournalOrOfThoseThatAreListed) {
    add(Member::JRLS, "JCODE TYPE DESC", {"00 | 3 | LATER"});
    addEntries(
        {"1 | 01 | A | 100 | 1 | One", "2 | 00 | C | 100 | 1 | a", "3 | 00 | B | 100 | 1 | B"},
        {"1 | 1 | 1000 | 1", "2 | 2 | 1000 | 2", "3 | 3 | 1000 | 4"});
    EXPECT_EQ(print([&] { pick("cboJournal", 2); }).back(), "Total All Entries | 6.00 | 0.00");

    const auto references = [&](ListedEntries listed, std::optional<QString> JCODE = {}) {
        std::string all;
        for (const auto& row : reports::journalEntryLines(stem, {.JCODE = JCODE, .listed = listed}))
            all += row.text("REFNO").toStdString();
        return all;
    };
    EXPECT_EQ(references({}), "ACB");
    EXPECT_EQ(references({"00", ListedEntries::Order::REFNO}), "BC");
    EXPECT_EQ(references({"00", ListedEntries::Order::DESC}), "CB");
    EXPECT_EQ(references({"00"}, "01"), "");
}

struct Closing {
    const char* result;  // on Rent, against Cash
    QStringList accounts;
    ReportLines shares;
};
struct SummaryEntry : JournalEntries, WithParamInterface<Closing> {};

TEST_P(SummaryEntry, ClosesExactlyTheResult) {
    const QString result = GetParam().result;
    addEntries({"1 | 01 | A | 100 | 1 | One"}, {"1 | 1 | A600 | " + result, "1 | 2 | 1000 | 7"});
    add(Member::ACCLOSE, "ACNO PCT", GetParam().accounts);
    EXPECT_EQ(summary(), GetParam().shares);
}

const std::string Cash = "1000 | Cash | 7.00";
const QStringList Thirds = {"3001 | 33.3333", "3000 | 33.3334", "3002 | 33.3333"};
INSTANTIATE_TEST_SUITE_P(
    Cases, SummaryEntry,
    Values(Closing{"1000.01",
                   Thirds,
                   {Cash, "3000 | Ann | 333.34", "3001 | Bob | 333.33", "3002 | Cy | 333.34"}},
           Closing{"-1000.01",
                   Thirds,
                   {Cash, "3000 | Ann | 333.33", "3001 | Bob | 333.34", "3002 | Cy | 333.34"}},
           Closing{"2500", {"3000 | 90"}, {Cash, "3000 | Ann | 2,500.00"}},
           Closing{"-100",
                   {"3000 | 30", "3999 | 60"},
                   {Cash, "3999 | ACCOUNT NOT FOUND! | 60.00", "3000 | Ann | 40.00"}},
           Closing{"0", {"3000 | 100"}, {Cash, "3000 | Ann | 0.00"}},
           Closing{"10", {"1000 | 100"}, {"1000 | Cash | 17.00"}}));

TEST_F(JournalEntries, TheSummaryWantsAClosingAccountAndEntries) {
    RPT_JOURNAL_ENTRIES screen;
    in(screen, [&] {
        EXPECT_FALSE(control("cmdACClose")->isVisible());
        press("chkSummary");
        EXPECT_TRUE(control("cmdACClose")->isVisible());
        answers.expect("INVALID CLOSING ACCOUNT");
        then([&](classes::a_form& editor) {
            EXPECT_EQ(editor.objectName(), "ACCLOSE_ALLOCATIONS");
            add(Member::ACCLOSE, "ACNO PCT", {"3000 | 100"});
            press("cmdOK");
        });
        press("cmdPrint");
        EXPECT_FALSE(screen.isReleased());
        answers.expect("NO DATA TO PRINT!");  // once
        press("cmdPrint");
        EXPECT_TRUE(screen.isReleased());
    });
    EXPECT_THAT(printers.jobs, IsEmpty());
}

TEST_F(JournalEntries, NeedNoClosingAccountsWithoutTheSummary) {
    addEntries({"1 | 01 | A | 100 | 1 | One"}, {"1 | 1 | 1000 | 1"});
    const tables::Table colleague = openMember(stem, Member::ACCLOSE, {.exclusive = true});
    EXPECT_THAT(print(), Contains("1000 | Cash | 1.00"));
}

}  // namespace
