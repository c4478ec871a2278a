// What a colleague changes in the client's profile while a screen or a command is at work.
#include "accounts/behind_account.h"
#include "accounts/file_account_add_edit.h"
#include "accounts/listed_accounts.h"
#include "accounts/summary/file_account_summary.h"
#include "classes/controls/a_topics.h"
#include "classification/file_journals_add_edit.h"
#include "classification/file_quick_entry_beg_balances3.h"
#include "classification/quick_edit.h"
#include "classification/typed_balances.h"
#include "clientfiles/information/file_client_information.h"
#include "clientfiles/information/file_client_information_allocations.h"
#include "core/client/client_archives.h"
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
#include "housekeeping/new_year/unreset_archives.h"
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
#include "transactions/adjustment/file_account_add_edit_grid_adj.h"
#include "transactions/cash/cash_screen.h"
#include "transactions/listings/cash_listing.h"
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
    core::loadProfile();
}
void addThirdBook(const QString& stem) { setNumberOfBooks(stem, 3), core::loadProfile(); }
void giveUpSecondBook(const QString& stem) { setNumberOfBooks(stem, 1), core::loadProfile(); }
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
    {"balances are typed into a book that is no longer kept, as the screen knows by now",
     giveUpSecondBook, "no longer has a book 2",
     [](const QString& stem) {
         auto balances = std::make_shared<classification::TypedBalances>(chartOf(stem));
         balances->load(2, 0);
         balances->type("D_AMT", Money::fromUnits(7));
         return [=] { core::followProfile(), balances->save(); };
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

TEST_F(TwoColleagues, AnEntryIsPostedToTheBookThatCameMeanwhile) {
    const auto another = colleague([](const QString& stem) {
        addThirdBook(stem);
        core::Ledger ledger(stem);
        core::Entry entry = ledger.proposal(core::EntryKind::JournalEntry, "01");
        entry.REFNO = "ZZ", entry.POST2BOOK = "111";
        entry.lines = {{"1002", Money::fromUnits(5)}, {"9002", Money::fromUnits(-5)}};
        if (ledger.add(entry)) throw std::runtime_error("not posted");
    });
    transactions::TRANSACTIONS_JOURNAL_ENTRIES screen(stem, {});
    in(screen, [&] {
        another->now();
        auto& pages = *control<classes::a_pageframe>("pgfOne");
        pages.setActivePage(2), pages.setActivePage(1);  // which lists the entries anew
        type("txtSearch", "ZZ\r");
        alt('E');
        EXPECT_FALSE(control("chkBT3")->isVisible());
        type("txtRefNo", "ZZ2");
        answers.expect(Told);
        alt('S');
        EXPECT_EQ(inBook3("1002"), "5.00|5.00");
        EXPECT_EQ(text("txtRefNo"), "ZZ2");
        EXPECT_TRUE(control("chkBT3")->isVisible());
        EXPECT_TRUE(control<QCheckBox>("chkBT3")->isChecked());
        press("chkBT3");
        alt('S');
    });
    EXPECT_EQ(inBook3("1002"), "0.00|0.00");
    EXPECT_EQ(stored("1002", "JE1 JE2"), "5.00|5.00");
}

TEST_F(TwoColleagues, WhatWasTypedForABookThatIsAnotherOneNowIsSavedAfterALook) {
    const auto changesBooks = [&](classes::a_form& screen, const char* button,
                                  const std::function<void()>& types, const char* names) {
        const auto another = colleague(exchangeBooks);
        in(screen, [&] {
            types();
            const QString shown = texts(names);
            another->now();
            const Content before = files();
            answers.expect(Told);
            press(button);
            EXPECT_THAT(answers.texts.join(" ").toStdString(), HasSubstr("book 1 from "));
            EXPECT_TRUE(files() == before);
            EXPECT_NE(texts(names), shown);
            press(button);
            EXPECT_FALSE(files() == before);
        });
    };
    const auto ticksFirstBook = [&] {
        press("cmdEdit");
        if (control<QCheckBox>("chkBT2")->isChecked()) press("chkBT2");
        type("txtRefNo", "ZZ");
    };
    transactions::TRANSACTIONS_JOURNAL_ENTRIES entries(stem, {});
    changesBooks(entries, "cmdEdit", ticksFirstBook, "chkBT1 chkBT2");
    transactions::CashScreen receipts(stem, core::EntryKind::Receipt);
    changesBooks(receipts, "cmdEdit", ticksFirstBook, "chkBT1 chkBT2");
    accounts::FILE_ACCOUNT_ADD_EDIT account;
    changesBooks(
        account, "cmdEdit", [&] { press("cmdEdit"), type("txtWPREF1", "A-9"); }, "lblBook1");
}

TEST_F(TwoColleagues, BalancesTypedForABookThatIsAnotherOneNowAreSavedAfterALook) {
    const auto another = colleague(exchangeBooks);
    classification::FILE_QUICK_ENTRY_BEG_BALANCES3 screen(stem);
    in(screen, [&] {
        control<classes::a_entrygrid>("grdCOA")->go(0, "D_AMT");
        type("7\t");
        another->now();
        answers.expect("UPDATE ACCOUNTS WITH BALANCES ENTERED?", Button::Yes);
        answers.expect(Told);
        press("cmdDone");
        EXPECT_EQ(control<QComboBox>("cboBook")->currentText(), "BK - FINANCIAL STATEMENTS");
        EXPECT_NE(stored("1001", "BB1"), "7.00");
        answers.expect("UPDATE ACCOUNTS WITH BALANCES ENTERED?", Button::Yes);
        press("cmdDone");
    });
    EXPECT_EQ(stored("1001", "BB1"), "7.00");
}

TEST_F(TwoColleagues, PriorPaymentsAreShownToAReceiptThatIsBeingTyped) {
    const auto another = colleague(giveUpSecondBook);
    transactions::CashScreen screen(stem, core::EntryKind::Receipt);
    in(screen, [&] {
        alt('E');
        another->now();
        answers.expect(Told);
        press("cmdPriorPmts");
        EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("do it again"));
        thenPick("");
        press("cmdPriorPmts");
        EXPECT_EQ(text("cmdEdit"), "&Save");
    });
}

TEST_F(TwoColleagues, AnEntryOfTheOldYearIsRefusedInTheNext) {
    const auto another = colleague(moveYearEnd);
    transactions::TRANSACTIONS_JOURNAL_ENTRIES screen(stem, {});
    in(screen, [&] {
        alt('E');
        another->now();
        answers.expect(Told);  // or a date of the year that is shown would be called wrong
        alt('S');
        EXPECT_EQ(answers.statusPanelUpdates, 1);
        answers.expect("INVALID DATE!");
        alt('S');
        EXPECT_EQ(at(), "txtDate");
        type("123125\t");
        alt('S');
        EXPECT_EQ(text("cmdEdit"), "&Edit");
    });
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

TEST_F(TwoColleagues, WhatWasTypedIsSavedAfterALook) {
    const auto another = colleague(changeFormat);
    accounts::FILE_ACCOUNT_ADD_EDIT screen;
    in(screen, [&] {
        alt('A');
        type("1999\t");
        type("txtACName", "Till");
        another->now();
        answers.expect(Told);
        alt('S');
        EXPECT_EQ(texts("txtACNO txtACName"), "1999|Till");
        alt('S');
    });
    EXPECT_EQ(stored("1999", "ACNA"), "Till");
}

TEST_F(TwoColleagues, ABookThatIsGivenUpKeepsItsPriorYears) {
    store("1002", "PY12", 12), store("1002", "PY102", 102);
    const auto another = colleague(giveUpSecondBook);
    accounts::FILE_ACCOUNT_ADD_EDIT screen;
    in(screen, [&] {
        goTo("lstAccounts", column("lstAccounts").filter("1002 - ").value(0));
        alt('E');
        press("cmdEditPY");
        type("txtPY11", "11\t");
        type("txtPY12", "5\t");
        another->now();
        answers.expect(Told);
        alt('S');
        EXPECT_FALSE(control("txtPY12")->isVisible());
        alt('S');
    });
    EXPECT_EQ(stored("1002", "PY11 PY12 PY102"), "11.00|12.00|102.00");
}

// The entry below still goes by two books.
TEST_F(TwoColleagues, AnAccountThatAnEntryNeedsIsAddedInTheNewFormat) {
    const auto another = colleague([](const QString& stem) {
        changeFormat(stem);
        addThirdBook(stem);
    });
    transactions::FILE_ACCOUNT_ADD_EDIT_GRID_ADJ screen(stem, "1002");
    in(screen, [&] {
        control<classes::a_entrygrid>("grdEntries")->go(0, "DEBIT");
        type("5\t");
        another->now();
        answers.expect("ACCOUNT NOT FOUND!  ADD?", Button::Yes);
        answers.expect("ADD ACCOUNT?", Button::Yes);
        answers.expect(Told);
        answers.expect("ADD ACCOUNT?", Button::Yes);
        then([&](classes::a_form&) {
            type("txtACNO", "1999\t"), type("txtACName", "Till");
            press("cmdOK"), press("cmdOK");
        });
        type("1999\t");
        type("\t\t");
        answers.expect("SAVE JOURNAL ENTRY?", Button::Yes);
        answers.expect(Told);
        press("cmdSave");
        EXPECT_TRUE(control("chkBT3")->isVisible());
        answers.expect("SAVE JOURNAL ENTRY?", Button::Yes);
        press("cmdSave");
    });
    EXPECT_TRUE(screen.llPosted);
    EXPECT_EQ(stored("1999", "JE1 JE2 JE3"), "-5.00|-5.00|-5.00");
}

TEST_F(TwoColleagues, ClientInformationIsSavedAfterALook) {
    const auto another = colleague(giveUpSecondBook);
    clientfiles::FILE_CLIENT_INFORMATION screen;
    in(screen, [&] {
        type("txtCompany", "ABC");
        control<classes::a_topics>("oleTree")->showTopic("Books");
        type("spnNO_BOOKS", "3\t");
        another->now();
        answers.expect("CLIENT INFORMATION CHANGED!", Button::Yes), answers.expect(Told);
        press("cmdOK");
        press("cmdOK");
    });
    EXPECT_EQ(core::selectedClient().gcCompany, "ABC");
    EXPECT_EQ(core::selectedClient().gnNO_BOOKS, 3);
    EXPECT_EQ(stored("1001", "TR1 TR2"), "17000.00|17000.00");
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

TEST_F(TwoColleagues, AJournalsEntriesFollowItToAnotherBankInAllBooks) {
    const auto another = colleague(addThirdBook);
    editBankOfJournal([&] {
        another->now();
        answers.expect("UPDATE TRANSACTIONS?", Button::Yes);
        answers.expect("TRANSACTIONS UPDATED!");
        alt('S');
    });
    const QString moved = stored("1002", "TR1 TR2 TR3");
    core::repost(stem, core::EntryKind::Receipt);
    EXPECT_EQ(stored("1002", "TR1 TR2 TR3"), moved);
    EXPECT_NE(stored("1002", "TR1"), "0.00");
}

TEST_F(TwoColleagues, NoYearIsClosedToAnAccountThatGoesWhileTheResetAsks) {
    setField(stem, Member::ACCLOSE, 1, "ACNO", "1002");
    const auto another = colleague(deletePettyCash);
    classes::Wizard wizard(1);
    housekeeping::HOUSEKEEPING_RESET_NEW_YR screen(wizard, core::AskedClientFile(stem));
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
        core::loadProfile();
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

TEST_F(TwoColleagues, AGeneralLedgerHasTheDatesOfItsYear) {
    const auto another = colleague(moveYearEnd);
    reports::RPT_GENERAL_LEDGER screen("General Ledger");
    another->now();
    EXPECT_THAT(printed(screen), Contains(HasSubstr("01/01/2025 TO 12/31/2025")));
}

template <class Screen>
std::unique_ptr<classes::a_form> open() {
    return std::make_unique<Screen>();
}

// With the archive that leads back.
void closeYear(const QString& stem) {
    housekeeping::YearEnd year(stem, {.carriesForward = true});
    ASSERT_TRUE(year.writeArchive());
    year.beginNextYear();
}
void returnToYear(const QString& stem, const QDate& yearEnd) {
    const platform::ZipArchive closed(housekeeping::unresetArchiveOf(stem, yearEnd));
    ASSERT_TRUE(core::putBackClientFile(closed, core::clientOfYear(closed), stem,
                                        core::NewClientFile::Others::Stay, {},
                                        core::AskedClientFile(stem)));
}

TEST_F(TwoColleagues, AReportIsOfTheYearThatWasChosenWhicheverHeHasMovedTo) {
    const struct {
        std::unique_ptr<classes::a_form> (*open)();
        bool whenClosed, whenReopened;  // can it still be printed of that year?
    } reports[] = {
        {open<reports::RPT_WORKING_TRIAL_BALANCE>, false, true},
        {open<reports::RPT_ADJUSTED_TRIAL_BALANCE>, false, true},
        {open<reports::RPT_BEGINNING_PRIOR_YEAR_BALANCES>, false, false},
        {open<reports::RPT_GROUPED_TRIAL_BALANCE>, true, true},
        {open<statements::RPT_TB_COMPARISON>, true, true},
        {open<statements::RPT_INCOME_STATEMENT_PROFORMA>, true, true},
        {open<statements::RPT_ACCOUNTS_COMPARISON>, true, true},
    };
    const auto choose = [&](int place) {
        for (const char* list : {"cboPeriod", "cboPeriod1", "cboPeriod2"})
            if (desk->top()->findChild<QWidget*>(list)) pick(list, place);
        if (auto* box = desk->top()->findChild<QCheckBox*>("chkInclCY"); box && box->isChecked())
            press("chkInclCY");
    };
    // Without the lines that name this year's end.
    const auto figures = [&](const auto& screen, const std::function<void()>& steps = {}) {
        ReportLines lines = printed(*screen, steps);
        std::erase_if(lines, [](const auto& line) { return line.starts_with("ABC Custom"); });
        return lines;
    };
    for (const auto& [open, whenClosed, whenReopened] : reports) {
        SCOPED_TRACE(open()->objectName().toStdString());
        const QDate yearEnd = core::selectedClient().gdYr_End;
        const auto closes = colleague(closeYear);
        const auto returns = colleague([=](const QString& stem) { returnToYear(stem, yearEnd); });
        const ReportLines thisYear = figures(open(), [&] { choose(0); }),
                          priorYear = figures(open(), [&] { choose(1); });
        ASSERT_NE(thisYear, priorYear);
        const auto ofPriorYear = open(), ofThisYear = open();
        EXPECT_EQ(figures(ofPriorYear, [&] { choose(1), closes->now(); }), priorYear);
        if (!whenClosed) answers.expect(Told);
        EXPECT_EQ(figures(ofThisYear), whenClosed ? thisYear : ReportLines());

        core::loadProfile();
        const auto ofClosedYear = open(), ofNextYear = open();
        if (!whenReopened) answers.expect(Told);
        EXPECT_EQ(figures(ofClosedYear, [&] { choose(1), returns->now(); }),
                  whenReopened ? thisYear : ReportLines());
        answers.expect(Told);
        EXPECT_EQ(figures(ofNextYear), ReportLines());
        core::loadProfile();
    }
}

TEST_F(TwoColleagues, TheAccountSummaryKeepsItsYear) {
    const auto closes = colleague(closeYear);
    accounts::FILE_ACCOUNT_SUMMARY screen;
    in(screen, [&] {
        pick("cboYear", 1);
        const QStringList balances = column("grdSummary", 2);
        closes->now();
        pick("cboBook", 1), pick("cboBook", 0);
        EXPECT_EQ(control<QComboBox>("cboYear")->currentText() + column("grdSummary", 2).join(' '),
                  "12/31/2023" + balances.join(' '));
    });
}

TEST_F(TwoColleagues, PriorYearsStandBesideTheYearThatHeHasBegun) {
    const auto another = colleague(beginNextYear);
    reports::RPT_BEGINNING_PRIOR_YEAR_BALANCES screen;
    printed(screen, [&] {
        pick("cboPeriod", 1);
        another->now();
        answers.expect(Told);  // this year's balances, which were to stand beside them, are gone
        press("cmdPrint");
    });
    EXPECT_THAT(printers.jobs.back().job.pages.report().columns.back().heading.toStdString(),
                HasSubstr("12/31/2025"));
    EXPECT_THAT(screen.findChild<QCheckBox*>("chkInclCY")->text().toStdString(),
                HasSubstr("12/31/2025"));
}

TEST_F(TwoColleagues, TheVisualTrialBalanceOpensAgainWithHisYearAndBooks) {
    for (const Change change : {moveYearEnd, giveUpSecondBook}) {
        const auto another = colleague(change);
        ReportLines lines;
        then([&](classes::a_form&) {
            pick("cboBook", 1);
            another->now();
            answers.expect(Told);
            press("cmdPrint");
        });
        then([&](classes::a_form&) {
            thenInPreview([&](printing::Preview& preview) { lines = linesOf(preview.job.pages); });
            press("cmdPrint");
            press("cmdQuit");
        });
        shell::chart_of_accounts(accounts::COA_GRID);
        EXPECT_THAT(lines, Contains(HasSubstr("Dec. 31, 2025")));
    }
}

// A report has followed him; the next command does it, too.
TEST_F(TwoColleagues, WhatAColleagueTakesBackIsAsBefore) {
    setProfile("DEPTLEN", 2);
    const auto there = colleague([](const QString& stem) {
        moveYearEnd(stem);
        changeProfile(stem, "DEPTLEN", 1);
    });
    const auto back = colleague([](const QString& stem) {
        changeProfile(stem, "YR_END", QDate(2024, 12, 31));
        changeProfile(stem, "DEPTLEN", 2);
    });
    const core::SelectedClient& client = core::selectedClient();
    there->now();
    EXPECT_TRUE(core::followYearEnd());
    EXPECT_EQ(client.gnDeptLen, 1);
    back->now();
    core::followProfile();
    EXPECT_EQ(client.gdYr_End, QDate(2024, 12, 31));
    EXPECT_EQ(client.gnDeptLen, 2);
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

// Its dates are those of the first and the last receipt, whichever year they stand in.
TEST_F(TwoColleagues, AListingOfReceiptsKeepsItsDates) {
    for (const auto& [number, day] : {std::pair(1, QDate(2024, 1, 1)), {2, QDate(2024, 12, 31)}})
        setField(stem, Member::CTH, tables::RecordNumber(number), "DATE", day);
    const auto another = colleague(moveYearEnd);
    transactions::CashListing screen(stem, core::EntryKind::Receipt, "02");
    another->now();
    const ReportLines lines = printed(screen);
    EXPECT_THAT(lines, Contains(HasSubstr("dated 01/01/24 TO 12/31/24")))
        << testing::PrintToString(lines);
}

// The report begins while the client is in use, and is asked whether to try again.
TEST_F(TwoColleagues, AReportThatBeginsDuringAResetIsHeadedWithTheYearOfItsFigures) {
    static std::function<void()> meanwhile;
    const auto another = colleague(beginNextYear);
    auto held = tables::File::open(stem + ".B1", tables::File::Access::ReadWrite,
                                   tables::File::Sharing::Exclusive);
    meanwhile = [&] { held.reset(), another->now(); };
    tables::setBusyQuestion([](const tables::TableError&) { return meanwhile(), true; });
    reports::RPT_CHART_OF_ACCOUNTS screen;
    const ReportLines lines = printed(screen);
    tables::setBusyQuestion(nullptr);
    EXPECT_THAT(lines, Contains(HasSubstr("Dec. 31, 2025")));
    EXPECT_THAT(lines, Not(Contains(HasSubstr("Dec. 31, 2024"))));
}

}  // namespace
