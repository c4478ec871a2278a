// What a colleague changes in the client's profile while a screen or a command is at work.
#include "accounts/behind_account.h"
#include "accounts/file_account_add_edit.h"
#include "accounts/listed_accounts.h"
#include "accounts/summary/file_account_summary.h"
#include "classes/controls/a_topics.h"
#include "classification/file_journals_add_edit.h"
#include "classification/file_quick_entry_beg_balances3.h"
#include "classification/journals.h"
#include "classification/quick_edit.h"
#include "classification/typed_balances.h"
#include "clientfiles/information/file_client_information.h"
#include "clientfiles/information/file_client_information_allocations.h"
#include "core/client/client_files.h"
#include "core/client/follow_profile.h"
#include "core/files.h"
#include "core/ledger/account_numbers.h"
#include "core/ledger/ledger.h"
#include "core/ledger/remove_entries.h"
#include "core/ledger/repost.h"
#include "exchange/brevant/brevant_figures.h"
#include "exchange/consolidation/file_accounts_consolidate.h"
#include "exchange/export/export_file.h"
#include "exchange/export/file_accounts_export.h"
#include "exchange/import/import_data.h"
#include "exchange/import_wizard/file_accounts_import_book.h"
#include "housekeeping/new_year/housekeeping_reset_new_yr.h"
#include "housekeeping/new_year/year_end.h"
#include "reports/adjusted/rpt_adjusted_trial_balance.h"
#include "reports/general_ledger/rpt_general_ledger.h"
#include "reports/grouped/rpt_grouped_trial_balance.h"
#include "reports/rpt_beginning_prior_year_balances.h"
#include "reports/rpt_chart_of_accounts.h"
#include "reports/rpt_working_trial_balance.h"
#include "shell/chart_of_accounts.h"
#include "statements/comparisons/rpt_accounts_comparison.h"
#include "statements/comparisons/rpt_tb_comparison.h"
#include "statements/proforma/rpt_income_statement_proforma.h"
#include "support/at_sample.h"
#include "support/waiting_colleague.h"
#include "transactions/cash/cash_screen.h"
#include "transactions/transactions_journal_entries.h"

namespace {

using core::Button;
using core::Member;
using tables::Money;
using testing::Contains;
using testing::HasSubstr;

constexpr char Told[] = "CHANGED BY ANOTHER USER!";

// What he does in Client Information.
template <class T>
void changeProfile(const QString& stem, const char* field, const T& value) {
    setField(stem, Member::COPRO, 1, field, value);
    core::loadProfileOf(stem);
}
void addThirdBook(const QString& stem) { setNumberOfBooks(stem, 3), core::loadProfileOf(stem); }
void giveUpSecondBook(const QString& stem) { setNumberOfBooks(stem, 1), core::loadProfileOf(stem); }
void exchangeBooks(const QString& stem) {
    const tables::Record before = core::profileOf(stem);
    for (const auto& [from, to] : {std::pair("BT1", "BT2"), {"BT2", "BT1"}})
        for (const char* field : {"", "D"})
            changeProfile(stem, (QByteArray(to) + field).constData(),
                          before.text(before.layout().field(QByteArray(from) + field)));
}
void moveYearEnd(const QString& stem) { changeProfile(stem, "YR_END", QDate(2025, 12, 31)); }
void changeFormat(const QString& stem) { changeProfile(stem, "ACPIC", "X999"); }
void beginNextYear(const QString& stem) {
    housekeeping::YearEnd(stem, {.carriesForward = true}).beginNextYear();
}
void lengthenNumbers(const QString& stem) {
    EXPECT_EQ(core::AccountNumbers(stem).changeLength(6, "999999"), QStringList());
}

void deletePettyCash(const QString& stem) {
    const tables::Table COA = core::openMember(stem, Member::COA);
    accounts::eraseAccount(COA, core::findAccount(COA, "1002")->number());
}

struct TwoColleagues : AtSample {
    // At his own desk, where the client is as he finds him.
    std::unique_ptr<WaitingColleague> colleague(const std::function<void(const QString&)>& work) {
        return std::make_unique<WaitingColleague>([=, this] { selectClient(stem), work(stem); });
    }
    // In Add/Edit Journals. What follows he does before he saves it.
    void editBankOfJournal(const std::function<void()>& steps) {
        classification::FILE_JOURNALS_ADD_EDIT screen(stem);
        in(screen, [&] {
            goTo("grdLookUp", "02");
            alt('E');
            type("txtACNO", "1002\t");
            steps();
        });
    }
    Content files() const { return contentOf(QFileInfo(stem).path()); }
    // Of an account in the third book: posted, and what it comes to.
    QString inBook3(const QString& ACNO) { return stored(ACNO, "JE3 EB3"); }
};

using Change = void (*)(const QString& stem);

// Opens what it needs, and answers the write.
struct Writer {
    const char* what;
    Change colleague;
    const char* told;  // null: it goes by nothing that he has changed, and is written
    std::function<std::function<void()>(const QString& stem)> begins;
};
tables::Table chartOf(const QString& stem) { return core::openMember(stem, Member::COA); }
const Writer Writers[] = {
    {"an account is deleted", addThirdBook, "number of books from 2 to 3",
     [](const QString& stem) {
         const auto unused = core::findAccount(chartOf(stem), "9002")->number();
         return [=, COA = chartOf(stem)] { accounts::eraseAccount(COA, unused); };
     }},
    {"entries are posted again", addThirdBook, "number of books from 2 to 3",
     [](const QString& stem) {
         return [=] { core::repost(stem, core::EntryKind::JournalEntry); };
     }},
    {"all entries are removed", moveYearEnd, "year-end from 12/31/2024 to 12/31/2025",
     [](const QString& stem) {
         return [=] { core::removeAllEntries(stem, core::EntryKind::JournalEntry); };
     }},
    {"balances are typed", moveYearEnd, "year-end from 12/31/2024 to 12/31/2025",
     [](const QString& stem) {
         auto balances = std::make_shared<classification::TypedBalances>(chartOf(stem));
         balances->load(1, 0);
         balances->type("D_AMT", Money::fromUnits(7));
         return [=] { balances->save(); };
     }},
    {"balances are typed for a book that is another one now", exchangeBooks,
     "book 1 from TX - INCOME TAXES to BK - FINANCIAL STATEMENTS",
     [](const QString& stem) {
         auto balances = std::make_shared<classification::TypedBalances>(chartOf(stem));
         balances->load(1, 0);
         balances->type("D_AMT", Money::fromUnits(7));
         return [=] { balances->save(); };
     }},
    {"a reference is typed for a book that is another one now", exchangeBooks, "book 1 from TX",
     [](const QString& stem) {
         setField(stem, Member::COA, 1, "WPREF1", "");
         const auto listed = accounts::ListedAccount::of(chartOf(stem).record(1));
         return [=, COA = chartOf(stem)] {
             accounts::setReferences(COA, listed, {{1, {{}, "A-1"}}});
         };
     }},
    {"balances are copied into a book that is no longer kept", giveUpSecondBook,
     "number of books from 2 to 1",
     [](const QString& stem) {
         core::Balances balances(chartOf(stem), 2);
         return [balances]() mutable { balances.copy({1, 2, core::Balances::Kind::Trial}); };
     }},
    {"an account gets another number", changeFormat, "account format from 9999 to X999",
     [](const QString& stem) { return [=] { core::AccountNumbers(stem).change(1, "1999"); }; }},
    {"an account is added", changeFormat, "account format from 9999 to X999",
     [](const QString& stem) {
         return [COA = chartOf(stem)] {
             tables::Record account = core::newAccount(COA);
             account.set(COA.field("ACNO"), "1999");
             core::appendAccount(COA, account);
         };
     }},
    {"an account is added with last year's balance", moveYearEnd,
     "year-end from 12/31/2024 to 12/31/2025",
     [](const QString& stem) {
         return [COA = chartOf(stem)] {
             tables::Record account = core::newAccount(COA);
             account.set(COA.field("ACNO"), "1999");
             account.set(COA.field("PY11"), 7);
             core::appendAccount(COA, account);
         };
     }},
    {"a journal gets another bank account, which its entries may follow", addThirdBook,
     "number of books from 2 to 3",
     [](const QString& stem) {
         return [JRLS = core::openMember(stem, Member::JRLS)] {
             const tables::Record before = JRLS.record(2);
             tables::Record after = before;
             after.set(JRLS.field("ACNO"), "1002");
             classification::changeJournal(JRLS, before, after);
         };
     }},
    {"an account gets a type", addThirdBook, nullptr,
     [](const QString& stem) {
         const auto listed = accounts::ListedAccount::of(chartOf(stem).record(1));
         return [=, COA = chartOf(stem)] { accounts::assignType(COA, {listed}, {"Cash", 11}); };
     }},
    {"an account is renamed", moveYearEnd, nullptr,
     [](const QString& stem) {
         return [COA = chartOf(stem)] {
             classification::editAccount(COA, COA.record(1), {"1001", "Till", {}});
         };
     }},
};

struct EachWriter : TwoColleagues, testing::WithParamInterface<Writer> {};

TEST_P(EachWriter, IsToldOfWhatItGoesBy) {
    const auto another = colleague(GetParam().colleague);
    const auto write = GetParam().begins(stem);
    another->now();
    const Content before = files();
    QString told;
    try {
        write();
    } catch (const tables::TableError& error) {
        told = error.detail;
    }
    EXPECT_THAT(told.toStdString(), HasSubstr(GetParam().told ? GetParam().told : ""));
    EXPECT_EQ(told.isEmpty(), !GetParam().told) << GetParam().what;
    EXPECT_EQ(files() == before, !told.isEmpty()) << GetParam().what;
}

INSTANTIATE_TEST_SUITE_P(TwoColleagues, EachWriter, testing::ValuesIn(Writers));

// The next command then goes by what he has changed.
TEST_F(TwoColleagues, WhatWasTypedStaysOnTheScreenWhereItNoLongerFits) {
    const auto isRefused = [&](classes::a_form& screen, Change change, const char* box,
                               const std::function<void()>& types, const char* saves) {
        const auto another = colleague(change);
        in(screen, [&] {
            types();
            const QString typed = text(box);
            another->now();
            const Content before = files();
            answers.expect(Told);
            press(saves);
            EXPECT_TRUE(files() == before) << box;
            EXPECT_EQ(text(box), typed);
        });
        EXPECT_TRUE(core::followProfile());
    };
    const auto edits = [&](const char* box, const char* typed) {
        return [=, this] { press("cmdEdit"), type(box, typed); };
    };
    {
        clientfiles::FILE_CLIENT_INFORMATION screen;
        const auto addsBook = [&] {
            control<classes::a_topics>("oleTree")->showTopic("Books");
            type("spnNO_BOOKS", "3\t");
        };
        isRefused(screen, moveYearEnd, "spnNO_BOOKS", addsBook, "cmdOK");
    }
    {
        transactions::TRANSACTIONS_JOURNAL_ENTRIES screen(stem, {});
        isRefused(screen, addThirdBook, "txtRefNo", edits("txtRefNo", "ZZ"), "cmdEdit");
    }
    {
        transactions::CashScreen screen(stem, core::EntryKind::Receipt);
        isRefused(screen, exchangeBooks, "txtRefNo", edits("txtRefNo", "ZZ"), "cmdEdit");
    }
    {
        accounts::FILE_ACCOUNT_ADD_EDIT screen;
        isRefused(screen, exchangeBooks, "txtWPREF1", edits("txtWPREF1", "A-9"), "cmdEdit");
    }
    {
        accounts::FILE_ACCOUNT_ADD_EDIT screen;
        const auto adds = [&] { press("cmdAdd"), type("1999\t"), type("txtACName", "Till"); };
        isRefused(screen, changeFormat, "txtACNO", adds, "cmdAdd");
    }
    classification::FILE_QUICK_ENTRY_BEG_BALANCES3 screen(stem);
    const auto types = [&] {
        control<classes::a_entrygrid>("grdCOA")->go(0, "D_AMT");
        type("7\t");
        answers.expect("UPDATE ACCOUNTS WITH BALANCES ENTERED?", Button::Yes);
    };
    isRefused(screen, exchangeBooks, "txtDebits", types, "cmdDone");
}

TEST_F(TwoColleagues, AnAccountWithABalanceInANewBookStays) {
    const auto another = colleague([](const QString& stem) {
        addThirdBook(stem);
        const tables::Table COA = core::openMember(stem, Member::COA);
        const auto account = core::findAccount(COA, "9002").value();
        core::Balances(COA, 3).enter(COA.field("BB3"),
                                     {{account.number(), {}, Money::fromUnits(9)}});
    });
    accounts::FILE_ACCOUNT_ADD_EDIT screen;
    in(screen, [&] {
        goTo("lstAccounts", column("lstAccounts").filter("9002 - ").value(0));
        another->now();
        answers.expect("DELETE ACCOUNT?", Button::Yes);
        answers.expect(Told);
        press("cmdDelete");
    });
    EXPECT_EQ(inBook3("9002"), "0.00|9.00");
}

TEST_F(TwoColleagues, ProfitIsClosedToNoAccountThatIsGone) {
    const auto another = colleague(deletePettyCash);
    clientfiles::FILE_CLIENT_INFORMATION_ALLOCATIONS dialog(
        chartOf(stem), {"1001", "Cash", clientfiles::Allocations::Whole}, [](const auto&) {});
    in(dialog, [&] {
        thenPick("1002");
        press("cmdLookup");
        another->now();
        answers.expect("ACCOUNT NOT FOUND!");
        press("cmdSave");
        EXPECT_EQ(at(), "cmdLookup");
    });
    EXPECT_FALSE(dialog.llSave);
}

TEST_F(TwoColleagues, AJournalGetsNoBankAccountThatIsGone) {
    const auto another = colleague(deletePettyCash);
    editBankOfJournal([&] {
        another->now();
        answers.expect("ACCOUNT NOT FOUND!");
        alt('S');
        EXPECT_EQ(at(), "txtACNO");
    });
}

TEST_F(TwoColleagues, EntriesFollowTheirJournalToNoBankThatGoesWhileItAsks) {
    const auto another = colleague(deletePettyCash);
    editBankOfJournal([&] {
        answers.meanwhile = [&] { another->now(); };
        answers.expect("UPDATE TRANSACTIONS?", Button::Yes);
        answers.expect("ACCOUNT NOT FOUND!");
        alt('S');
        EXPECT_EQ(text("txtACNA"), "Account number not found!");
    });
}

TEST_F(TwoColleagues, NoYearIsClosedToAnAccountThatGoesWhileTheResetAsks) {
    setField(stem, Member::ACCLOSE, 1, "ACNO", "1002");
    const auto another = colleague(deletePettyCash);
    classes::Wizard wizard(1);
    housekeeping::HOUSEKEEPING_RESET_NEW_YR screen(wizard);
    in(screen, [&] {
        press("chkRemoveWPRef");
        answers.meanwhile = [&] { another->now(); };
        answers.expect("RESET FOR NEXT YEAR?", Button::Yes);
        answers.expect("RESET ABORTED!");
        press("cmdNext");
        EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("before proceeding:\n\n1002"));
    });
    EXPECT_EQ(core::basisOf(core::profileOf(stem)).YR_END, QDate(2024, 12, 31));
}

TEST_F(TwoColleagues, AnImportFindsTheClientAsItWasChosenFor) {
    const struct {
        Change changes;
        const char* told;
    } cases[] = {{beginNextYear, "year-end from 12/31/2024 to 12/31/2025"},
                 {lengthenNumbers, "account length from 4 to 6"}};
    writeFile(user.path("TB.CSV"), "No,Name,Balance\n100150,Till,7\n");
    for (const auto& [changes, told] : cases) {
        const auto another = colleague(changes);
        another->now();
        const Content before = files();
        for (const bool deletesAll : {false, true}) {
            if (deletesAll) answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
            answers.expect(Told);
            EXPECT_EQ(exchange::import_data({.lnImportType = exchange::ImportType::Csv,
                                             .lcImportFile = user.path("TB.CSV"),
                                             .llDeleteAll = deletesAll}),
                      exchange::AfterImport::End);
            EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr(told));
        }
        EXPECT_TRUE(files() == before) << told;
        core::loadProfileOf(stem);
    }
}

TEST_F(TwoColleagues, AnImportIsDoneThoughItsUnusedAccountsCanNoLongerGo) {
    const auto another = colleague(addThirdBook);
    writeFile(user.path("TB.CSV"), "No,Name,Balance\n1999,Till,7\n");
    for (const char* title :
         {"DELETE CASH TRANSACTIONS AND CONTINUE?", "DELETE JOURNAL ENTRIES AND CONTINUE?",
          "OVERWRITE BEGINNING BALANCES?"})
        answers.expect(title, Button::Yes);
    answers.expect("IMPORT SUMMARY");
    answers.expect("VIEW NEW ACCOUNTS?", Button::Yes);
    thenInPreview([&](printing::Preview&) { another->now(); });
    answers.expect("ACCOUNTS HAVE BEEN IMPORTED!");
    answers.expect("REVIEW YOUR IMPORTED DATA!");
    exchange::import_data({.lnImportType = exchange::ImportType::Csv,
                           .lcImportFile = user.path("TB.CSV"),
                           .llAfterImport = true});
    EXPECT_EQ(stored("1999", "BB1 EB1"), "7.00|7.00");
    EXPECT_TRUE(core::findAccount(chart(), "9002"));
}

TEST_F(TwoColleagues, ABookThatIsGivenUpEndsTheCopyIntoIt) {
    const auto another = colleague(giveUpSecondBook);
    classes::Wizard wizard(2);
    wizard.lnFormNo = 2;
    exchange::ImportChoices choices{.lnInto = 2};
    exchange::FILE_ACCOUNTS_IMPORT_BOOK screen(wizard, choices);
    in(screen, [&] {
        another->now();
        answers.expect("READY TO IMPORT BALANCES?", Button::Yes);
        answers.expect(Told);
        press("cmdNext");
    });
    EXPECT_EQ(wizard.lnFormNo, 0);
}

TEST_F(TwoColleagues, FiguresOfAnotherYearAreNotHandedOn) {
    const auto another = colleague(beginNextYear);
    another->now();
    EXPECT_THROW(exchange::summedForBrevant(1, "EB1"), tables::TableError);
    answers.expect(Told);
    exchange::create_export_file({.lcExportFolder = user.folder.path() + "/"});
}

template <class Screen>
std::unique_ptr<classes::a_form> open() {
    return std::make_unique<Screen>();
}

TEST_F(TwoColleagues, NoReportHasTheFiguresOfAYearThatItDoesNotName) {
    std::unique_ptr<classes::a_form> (*const reports[])() = {
        open<reports::RPT_WORKING_TRIAL_BALANCE>,         open<reports::RPT_ADJUSTED_TRIAL_BALANCE>,
        open<reports::RPT_BEGINNING_PRIOR_YEAR_BALANCES>, open<reports::RPT_GENERAL_LEDGER>,
        open<reports::RPT_GROUPED_TRIAL_BALANCE>,         open<statements::RPT_TB_COMPARISON>,
        open<statements::RPT_INCOME_STATEMENT_PROFORMA>,  open<statements::RPT_ACCOUNTS_COMPARISON>,
    };
    const auto another = colleague(moveYearEnd);
    std::vector<std::unique_ptr<classes::a_form>> screens;
    for (const auto open : reports)
        screens.push_back(open());
    accounts::FILE_ACCOUNT_SUMMARY summary;
    another->now();
    for (const auto& screen : screens) {
        answers.expect(Told);
        EXPECT_EQ(printed(*screen), ReportLines()) << screen->objectName().toStdString();
    }
    in(summary, [&] {
        const QStringList balances = column("grdSummary", 2);
        answers.expect(Told);
        pick("cboYear", 1);
        EXPECT_EQ(control<QComboBox>("cboYear")->currentIndex(), 0);
        EXPECT_EQ(column("grdSummary", 2), balances);
    });
}

TEST_F(TwoColleagues, TheVisualTrialBalanceHasHisYearAndBooksWhenItIsOpenedAgain) {
    for (const Change change : {moveYearEnd, giveUpSecondBook}) {
        const auto another = colleague(change);
        ReportLines lines;
        then([&](classes::a_form&) {
            another->now();
            answers.expect(Told), press("cmdPrint");
            if (change == moveYearEnd) answers.expect("THE YEAR-END HAS CHANGED!");
            press("cmdQuit");
        });
        shell::chart_of_accounts(accounts::COA_GRID);
        then([&](classes::a_form&) {
            thenInPreview([&](printing::Preview& preview) { lines = linesOf(preview.job.pages); });
            press("cmdPrint");
            press("cmdQuit");
        });
        shell::chart_of_accounts(accounts::COA_GRID);
        EXPECT_THAT(lines, Contains(HasSubstr("Dec. 31, 2025")));
    }
}

// Of the highest number so far.
void addLastAccount(const QString& stem) {
    const tables::Table COA = chartOf(stem);
    tables::Record account = core::newAccount(COA);
    account.set(COA.field("ACNO"), "9999"), account.set(COA.field("BB1"), 7);
    core::appendAccount(COA, account);
}

TEST_F(TwoColleagues, WhoChoosesNoRangeMeansAllAccountsThatThereAre) {
    const auto adds = colleague(addLastAccount);
    reports::RPT_GENERAL_LEDGER screen("General Ledger");
    classes::Wizard wizard(2);
    auto choices = exchange::ExportChoices::proposed();
    choices.lnExportType = exchange::ExportType::Csv;
    adds->now();
    EXPECT_THAT(printed(screen), Contains(HasSubstr("9999")));
    exchange::FILE_ACCOUNTS_EXPORT2 lastStep(wizard, choices);
    in(lastStep, [&] {
        answers.expect("EXPORT CHART OF ACCOUNTS?", Button::Yes);
        answers.expect("EXPORT FILE SUCCESSFULLY CREATED!");
        press("cmdNext");
    });
    EXPECT_THAT(readFile(choices.path()).toStdString(), HasSubstr("9999"));
}

// The report begins while the client is in use, and is asked whether to try again.
TEST_F(TwoColleagues, NorHasOneThatBeginsDuringAReset) {
    static std::function<void()> meanwhile;
    const auto another = colleague(moveYearEnd);
    auto held = tables::File::open(stem + ".B1", tables::File::Access::ReadWrite,
                                   tables::File::Sharing::Exclusive);
    meanwhile = [&] { held.reset(), another->now(); };
    tables::setBusyQuestion([](const tables::TableError&) { return meanwhile(), true; });
    reports::RPT_CHART_OF_ACCOUNTS screen;
    answers.expect(Told);
    EXPECT_EQ(printed(screen), ReportLines());
    tables::setBusyQuestion(nullptr);
}

}  // namespace
