#include <QCheckBox>
#include <QDialog>
#include <QTest>

#include "accounts/behind_account.h"
#include "accounts/summary/file_account_summary.h"
#include "accounts/trial_balance/file_account_add_edit_grid.h"
#include "accounts/trial_balance/file_account_add_edit_grid_adjmts.h"
#include "accounts/trial_balance/file_account_add_edit_grid_details.h"
#include "accounts/trial_balance/file_account_add_edit_wpref.h"
#include "accounts/trial_balance/grid_rows.h"
#include "core/ledger/ledger.h"
#include "core/trouble.h"
#include "printing/preview.h"
#include "support/at_sample.h"
#include "support/hledger.h"
#include "support/random_client.h"
#include "support/sizes.h"
#include "tables/memory_file.h"

namespace accounts {
namespace {

using classes::a_form;
using core::Button;
using testing::Contains;
using testing::HasSubstr;

constexpr const char* Grid = "gridACCOUNTS";

struct TrialBalance : AtSample {
    ChartRun onGrid(const std::function<void()>& steps, const ChartRun& run = {COA_GRID}) {
        FILE_ACCOUNT_ADD_EDIT_GRID screen(run);
        in(screen, steps);
        return screen.next;
    }
    QString summary() { return texts("lblTotals txtPY txtTB txtJE txtEB"); }
    void filterByFixed() { pick("cboField", 2), pick("cboGroup", 1), press("chkFilter"); }
    QString file() const { return stem + ".VTB"; }
    void post(const char* REFNO, const char* POST2BOOK, bool STATUS,
              std::vector<core::EntryLine> lines) {
        core::Entry entry = core::Ledger(stem).proposal(core::EntryKind::JournalEntry, "01");
        entry.REFNO = REFNO, entry.POST2BOOK = POST2BOOK, entry.STATUS = STATUS;
        entry.lines = std::move(lines);
        EXPECT_FALSE(core::Ledger(stem).add(entry));
    }
};

TEST_F(TrialBalance, ShowsTheProfitOfEachBookAndStaysOnItsAccount) {
    onGrid([&] {
        EXPECT_EQ(summary(), "Profit & Loss|10,000.00|11,000.00|-4,000.00|7,000.00");
        EXPECT_FALSE(control("cmdEditAJE")->isEnabled());
        goTo(Grid, "2091");
        EXPECT_FALSE(control("cmdEditAJE")->isEnabled());
        pick("cboBook", 1);
        EXPECT_EQ(summary(), "Profit & Loss|10,000.00|11,000.00|-4,500.00|6,500.00");
        EXPECT_EQ(row(Grid), "2091|Deferred Income Taxes||0.00|0.00|-500.00|-500.00");
        EXPECT_EQ(text("lblAccountType"), "Liabilities - Other");
        EXPECT_TRUE(control("cmdEditAJE")->isEnabled());
        takePicture("trial balance, book 2");
    });
}

TEST_F(TrialBalance, ComesBackFromAnotherScreenWithTheSameAccountsInSight) {
    const auto top = [&] { return row(Grid, control<classes::a_grid>(Grid)->rowAt(0)); };
    QString left;
    ChartRun run = onGrid([&] {
        goTo(Grid, "9002"), goTo(Grid, "6013");
        left = top();
        press("cmdEdit");
    });
    store("1001", "ACNO", "9999");  // no longer above them
    onGrid(
        [&] {
            EXPECT_EQ(top(), left);
            EXPECT_TRUE(row(Grid).startsWith("6013"));
        },
        run);
}

TEST_F(TrialBalance, AnAccountWithoutATypeBelongsToTheBalanceSheet) {
    store("6009", "ACTYPE", ""), store("6009", "ACTNO", tables::Value());
    onGrid([&] {
        goTo(Grid, "6009");
        EXPECT_EQ(texts("lblAccountType txtEB"), "|13,000.00");
    });
    FILE_ACCOUNT_SUMMARY screen;
    in(screen,
       [&] { EXPECT_EQ(column("grdSummary")[0] + '|' + text("txtCurrent"), "6009|13,000.00"); });
}

TEST_F(TrialBalance, FiltersCompareAsTheyShould) {
    store("1003", "ACNA", "O'Neil \"100%\" [x]");
    store("1004", "G1", "FIXED ASSETS"), store("1021", "G10", "FIXED");
    const std::pair<GridFilter, const char*> cases[] = {{{1, " CASH "}, "1001 1002"},
                                                        {{1, "'NEIL \"100%\" ["}, "1003"},
                                                        {{1, ""}, ""},
                                                        {{2, "Assets - Other"}, "1091"},
                                                        {{2, "Assets"}, ""},
                                                        {{3, "FIXED"}, "1053 1056"},
                                                        {{3, "FIX"}, ""},
                                                        {{12, "FIXED"}, "1021"},
                                                        {{9, ""}, ""}};
    for (const auto& [filter, listed] : cases) {
        QStringList numbers;
        for (const auto& account : gridAccounts(chart(), 1, filter))
            numbers << account.text("ACNO");
        EXPECT_EQ(numbers.join(' '), listed) << filter.VTB_VALUE.toStdString();
    }
}

TEST_F(TrialBalance, AFilterThatListsNothingLeavesMostButtonsIdle) {
    const ChartRun next = onGrid([&] {
        alt('F');
        QTRY_COMPARE(summary(), "Totals|0.00|0.00|0.00|0.00");
        EXPECT_EQ(text("lblAccountType"), "");
        for (const char* idle : {"cmdDetails", "cmdAddAJE", "cmdEditAJE", "cmdEditWPRef"})
            press(idle);
        answers.expect("NO EXTERNAL DOCUMENTS!");
        press("cmdExternalDoc");
        alt('R'), type("payable\r");
        EXPECT_EQ(column(Grid).join(' '), "2001 2002 2003 2004 2051");
        EXPECT_EQ(at(), Grid);
        pick("cboField", 8);
        EXPECT_EQ(column(Grid).size(), 0);
        press("cmdEdit");
    });
    EXPECT_EQ(next.lcCallForm + next.lcDefaultAccount, COA_ADD_EDIT);
}

TEST_F(TrialBalance, WhoChoosesAFilterIsLedThroughItAndNobodyElse) {
    onGrid([&] {
        for (const auto& [typed, listed] : {std::pair{"Account T\tAssets - F\t ", "1051 1052"},
                                            {"Account N\rpayable\r ", "2001 2002"}}) {
            alt('Y'), type(typed);
            EXPECT_EQ(at(), "chkFilter");
            EXPECT_TRUE(column(Grid).join(' ').startsWith(listed))
                << column(Grid).join(' ').toStdString();
            key(Qt::Key_Backtab), key(Qt::Key_Backtab);
            EXPECT_EQ(at(), "cboField");
            type("\t\t");  // it is on
            EXPECT_EQ(at(), Grid);
            press("chkFilter");
        }
        control("cboBook")->setFocus(), key(Qt::Key_Tab);
        EXPECT_EQ(at(), Grid);
        key(Qt::Key_Backtab);
        EXPECT_EQ(at(), "cboBook");
    });
}

TEST_F(TrialBalance, TheFilterIsSavedRestoredAndErased) {
    onGrid([&] {
        EXPECT_FALSE(control("chkSaveFilter")->isEnabled());
        filterByFixed(), press("chkSaveFilter"), key(Qt::Key_Escape);
    });
    EXPECT_EQ(tables::MemoryFile::read(file()).number("VTB_FIELD"), 3);
    EXPECT_EQ(tables::MemoryFile::read(file()).text("VTB_VALUE"), "FIXED");

    // The file goes before a carried filter, and other ways out leave it alone.
    answers.expect("FILTER RESTORED");
    onGrid(
        [&] {
            EXPECT_EQ(summary(), "Totals|30,000.00|30,000.00|-4,000.00|26,000.00");
            press("chkFilter"), press("cmdAdd");
        },
        {COA_GRID, "", "ADD", 1, true, 1, "CASH"});
    answers.expect("FILTER RESTORED");
    onGrid([&] { press("chkFilter"), press("cmdQuit"); });
    EXPECT_FALSE(QFile::exists(file()));
}

TEST_F(TrialBalance, TheFilterComesBackFromOtherScreensAndIsSavedAsWasWished) {
    for (const bool isToBeSaved : {true, false})
        for (const char* way : {"cmdAdd", "cmdEdit", "cmdEditAJE", "cmdAddAJE"}) {
            const ChartRun next = onGrid([&] {
                filterByFixed(), goTo(Grid, "1056");
                if (isToBeSaved) press("chkSaveFilter");
                press(way);
            });
            EXPECT_FALSE(QFile::exists(file()));
            onGrid(
                [&] {
                    EXPECT_EQ(summary(), "Totals|30,000.00|30,000.00|-4,000.00|26,000.00") << way;
                    press("cmdQuit");
                },
                next);
            const bool isAdjusted = way == QByteArray("cmdAddAJE");
            EXPECT_EQ(QFile::exists(file()), isToBeSaved || isAdjusted) << way;
            QFile::remove(file());
        }
}

TEST_F(TrialBalance, StandsOnTheFirstRowWhenItsAccountHasLeftTheList) {
    const ChartRun run = onGrid([&] { filterByFixed(), goTo(Grid, "1056"), press("cmdEdit"); });
    onGrid([&] { EXPECT_TRUE(row(Grid).startsWith("1056")); }, run);
    store("1056", "G1", "OTHER");
    const ChartRun next = onGrid(
        [&] {
            EXPECT_TRUE(row(Grid).startsWith("1053"));
            press("chkFilter");
            EXPECT_TRUE(row(Grid).startsWith("1053"));
            deleteAccount("1053"), pick("cboBook", 1);  // a colleague does
            EXPECT_TRUE(row(Grid).startsWith("1001"));
            press("cmdAddAJE");
        },
        run);
    EXPECT_EQ(next.lcDefaultAccount, "1001");
}

TEST_F(TrialBalance, AFileThatMakesNoSenseIsNoFilter) {
    using tables::Value;
    const std::pair<Value, Value> cases[] = {
        {0.0, QString("A")},          {13.0, QString("A")}, {1.5, QString("A")},
        {QString("1"), QString("A")}, {1.0, 5.0},           {2.0, QString("Assets")},
        {3.0, QString("FIX")},        {3.0, QString("")},   {12.0, QString("FIXED")}};
    for (const auto& [VTB_FIELD, VTB_VALUE] : cases) {
        tables::MemoryFile saved;
        saved.set("VTB_FIELD", VTB_FIELD), saved.set("VTB_VALUE", VTB_VALUE);
        saved.write(file());
        EXPECT_FALSE(savedFilter(stem));
    }
    saveFilter(stem, GridFilter{3, "FIXED"});
    writeFile(file(), readFile(file()).chopped(5));
    onGrid([&] { EXPECT_EQ(column(Grid).join(' '), "1001 1002"); },
           {COA_GRID, "", "ADD", 1, true, 3, "CASH"});
}

TEST_F(TrialBalance, ClosesAlsoWhenTheFilterCannotBeSaved) {
    QDir().mkpath(file() + "/in the way");
    onGrid([&] {
        filterByFixed(), press("chkSaveFilter");
        answers.expect(core::troubleMessage({tables::Trouble::Failed, "", ""}).title);
        press("cmdQuit");
        EXPECT_TRUE(desk->top()->isReleased());
    });
}

TEST_F(TrialBalance, AColleaguesReferenceIsShownBeforeItIsReplaced) {
    store("1056", "WPREF1", "old"), store("1056", "WPREF2", "old");
    FILE_ACCOUNT_ADD_EDIT_WPREF dialog(chart(),
                                       ListedAccount::of(chart().record(recordOf("1056"))));
    in(dialog, [&] {
        store("1056", "WPREF2", "theirs");
        type("txtWPRef1", "mine"), type("txtWPRef2", "mine");
        answers.expect("REFERENCE CHANGED!"), press("cmdSave");
        EXPECT_EQ(texts("txtWPRef1 txtCurrent2 txtWPRef2"), "mine|theirs|theirs");
        EXPECT_EQ(stored("1056", "WPREF1 WPREF2"), "old|theirs");
        type("txtWPRef2", "both"), press("cmdSave");
        EXPECT_TRUE(dialog.isReleased());
    });
    EXPECT_EQ(stored("1056", "WPREF1 WPREF2"), "mine|both");
}

TEST_F(TrialBalance, AnEnteredReferenceIsNotLostWithoutAQuestion) {
    const auto opens = [&](const std::function<void(a_form&)>& steps) {
        FILE_ACCOUNT_ADD_EDIT_WPREF dialog(chart(),
                                           ListedAccount::of(chart().record(recordOf("1056"))));
        in(dialog, [&] {
            steps(dialog);
            EXPECT_TRUE(dialog.isReleased());
        });
    };
    opens([&](a_form& dialog) { dialog.close(); });
    opens([&](a_form& dialog) {
        type("txtWPRef2", "A-1");
        answers.expect("EXIT AND LOSE CHANGES?", Button::No), dialog.close();
        EXPECT_FALSE(dialog.isReleased());
        EXPECT_EQ(text("txtWPRef2"), "A-1");
        answers.expect("EXIT AND LOSE CHANGES?", Button::Yes), dialog.close();
    });
    opens([&](a_form&) { type("txtWPRef1", "A-1"), press("cmdCancel"); });
    opens([&](a_form&) { type("txtWPRef1", "A-1"), key(Qt::Key_Escape); });
    EXPECT_EQ(stored("1056", "WPREF1 WPREF2"), "|");
}

TEST_F(TrialBalance, DetailsAndReferencesAreThoseOfTheRowsOwnRecord) {
    store("1056", "PY32", amount("-33.33")), store("1056", "WPREF2", "D-2");
    setProfile("PY7PROMPT", "");
    const tables::RecordNumber twin = recordOf("1056");
    store("1056", "ACNO", "1055");
    const ChartRun next = onGrid([&] {
        pick("cboBook", 1), goTo(Grid, "1055"), control(Grid)->setFocus(), key(Qt::Key_Down);
        press("cmdDetails");
        auto* details = control<QDialog>("FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS");
        EXPECT_FALSE(details->isModal());
        EXPECT_EQ(details->windowTitle(), "1055 - Accumulated Depreciation");
        QStringList shown;
        for (const char* name : {"txtCashFlow", "txtWPREF2", "txtEB", "txtG1S", "txtPY32"})
            shown << details->findChild<QLineEdit*>(name)->text();
        EXPECT_EQ(shown.join('|'), "Operating - Zero Cash Affect|D-2|-14,000.00|DEPR|-33.33");
        EXPECT_THAT(details->findChildren<QLabel*>(),
                    Contains(testing::Property(&QLabel::text, "Prior Year #7")));
        takePicture("details", details);
        details->close();

        then([&](a_form&) {
            setField(stem, core::Member::COA, twin, "WPREF1", "theirs");
            type("txtWPRef2", "e-1"), press("cmdSave");
        });
        press("cmdEditWPRef");
        EXPECT_THAT(row(Grid).toStdString(), HasSubstr("Accumulated Depreciation|e-1|"));
        press("cmdAddAJE");
    });
    EXPECT_EQ(chart().record(twin).text(chart().field("WPREF1")), "theirs");
    EXPECT_EQ(stored("1055", "WPREF1 WPREF2"), "|");
    onGrid([&] { EXPECT_THAT(row(Grid).toStdString(), HasSubstr("Accumulated")); }, next);
}

TEST_F(TrialBalance, AnAccountThatIsGoneIsToldOf) {
    onGrid([&] {
        then([&](a_form&) {
            type("A-1"), deleteAccount("1001");
            answers.expect("RECORD NOT FOUND!");
            press("cmdSave");
        });
        press("cmdEditWPRef");
        answers.expect("RECORD NOT FOUND!");
        press("cmdDetails");
    });
}

TEST_F(TrialBalance, DocumentsInAllFourCases) {
    store("1002", "DOCPATH1", "/papers/petty; cash.pdf");
    onGrid([&] {
        answers.expect("NO EXTERNAL DOCUMENTS!");
        press("cmdExternalDoc");
        EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("number:  1001 - Cash in Bank!"));
        goTo(Grid, "1002"), press("cmdExternalDoc");

        setProfile("DOCPATH1", "/papers/client.pdf");
        press("cmdExternalDoc");
        auto* choice = control<QDialog>("FILE_SELECT_EXT_DOC");
        EXPECT_TRUE(choice->isVisible());
        choice->close();
        goTo(Grid, "1001");
        for (Button answer : {Button::No, Button::Yes})
            answers.expect("OPEN CLIENT DOCUMENT?", answer), press("cmdExternalDoc");
    });
    EXPECT_EQ(desktop.asked,
              QStringList({"open /papers/petty; cash.pdf", "open /papers/client.pdf"}));
}

TEST_F(TrialBalance, PrintsAllAccountsOfTheBookWhateverTheFilter) {
    onGrid([&] {
        filterByFixed(), pick("cboBook", 1);
        thenInPreview([&](printing::Preview& preview) {
            EXPECT_FALSE(desk->top()->isVisible());
            preview.findChild<QAbstractButton*>("cmdPrint")->click();
        });
        press("cmdPrint");
        EXPECT_EQ(at(), Grid);
        EXPECT_EQ(answers.standingNotice, "");
    });
    ASSERT_EQ(printers.jobs.size(), 1u);
    EXPECT_THAT(printers.jobs[0].lines,
                Contains("Total Balance Sheet Accounts | 11,000.00 | (4,500.00) | 6,500.00"));
    emptyChart();
    answers.expect("NO DATA TO PRINT!");
    onGrid([&] { press("cmdPrint"); });
}

TEST_F(TrialBalance, ThePickerListsEachLineOfTheBookOnce) {
    EXPECT_EQ(pickAdjustment("1056", 1).value().HTNO, "00001");  // without being shown
    post("AJE000", "100", false,
         {{"1056", amount("-1")}, {"1056", amount("-2")}, {"6003", amount("3")}});
    post("AJE004", "010", true, {{"1056", amount("-7")}, {"6003", amount("7")}});
    // An older release has given the first entry's number to the second one, too.
    setField(stem, core::Member::JTH, 2, "HTNO", "00001");
    setField(stem, core::Member::JTH, 2, "POST2BOOK", "110");
    then([&](a_form&) {
        EXPECT_EQ(column("grdAdjustments").join(' '), "AJE000 AJE000 AJE001");
        EXPECT_EQ(texts("lblAccount txtTotal"), "1056 - Accumulated Depreciation|-4,003.00");
        press("cmdEdit");
    });
    EXPECT_EQ(pickAdjustment("1056", 1).value().HTNO, "00003");
    then([&](a_form&) { press("cmdEdit"); });
    EXPECT_FALSE(pickAdjustment("1001", 1));
}

TEST_F(TrialBalance, AgreesWithHledgerFilteredOrNot) {
    for (const unsigned seed : {1u, 2u}) {
        stem = selectRandomClient(user, {.seed = seed, .withBothSpellings = seed == 2});
        onGrid([&] {
            for (int book = 1; book <= 3; ++book) {
                const Hledger theirs(stem, book);
                const Sums columns[] = {theirs.balances({"not:tag:kind=journal"}),
                                        theirs.balances({"tag:kind=journal"}), theirs.balances()};
                const auto compare = [&](const std::function<bool(const QString&)>& isListed,
                                         const std::function<bool(const QString&)>& isSummed) {
                    const QStringList numbers = column(Grid);
                    for (int place = 0; place < 3; ++place) {
                        Sums shown, wanted;
                        tables::Money total;
                        for (int i = 0; const QString& cell : column(Grid, 4 + place))
                            shown[numbers[i++].toStdString()] = amount(cell);
                        for (const auto& [ACNO, balance] : columns[place]) {
                            if (isListed(ACNO.c_str())) wanted[ACNO] = balance;
                            if (isSummed(ACNO.c_str())) total += balance;
                        }
                        EXPECT_EQ(withoutZeros(shown), wanted);
                        EXPECT_EQ(amount(summary().split('|')[2 + place]), total);
                    }
                };
                pick("cboBook", book - 1);
                compare([](const QString&) { return true; },
                        [&](const QString& ACNO) { return stored(ACNO, "ACTNO").toInt() < 130; });
                pick("cboField", 3), press("chkFilter");
                const auto hasCode = [&](const QString& ACNO) {
                    return stored(ACNO, "G2") == control<QComboBox>("cboGroup")->currentText();
                };
                EXPECT_FALSE(column(Grid).isEmpty());
                compare(hasCode, hasCode);
                press("chkFilter");
            }
        });
    }
}

TEST_F(TrialBalance, ATypedNumberLeadsToItsAccountWithAndWithoutSeparators) {
    store("1003", "ACNO", "1002-10"), store("1004", "ACNO", "100220");
    core::selectedClient().gcACPIC = "9999-99", core::selectedClient().gnACLEN = 7;
    onGrid([&] {
        auto* grid = control<classes::a_grid>(Grid);
        for (const auto& [typed, ACNO] :
             {std::pair("100210", "1002-10"), {"1002-20", "100220"}, {"1021-", "1021"}}) {
            grid->goToRow(0);
            type(Grid, typed);
            EXPECT_EQ(column(Grid)[grid->currentRow()], ACNO) << typed;
        }
    });
}

TEST_F(TrialBalance, TheLinesBehindEachAccountComeToItsBalance) {
    stem = selectRandomClient(user, {.seed = 4, .withBothSpellings = true});
    for (int book = 1; book <= 3; ++book) {
        const auto entered = [&](const tables::RowList& lines, const char* column) {
            tables::Money sum;
            for (const tables::RowList::Row& line : lines)
                if (core::isPostedTo(line.text("POST2BOOK"), book)) sum += line.money(column);
            return sum;
        };
        const Hledger theirs(stem, book);
        Sums cash, adjustments;
        for (tables::Cursor account(chart()); account.next();) {
            const std::string ACNO = textOf(account.record(), "ACNO").toStdString();
            cash[ACNO] = entered(cashLinesOf(account.record()), "AMT");
            const tables::RowList lines = journalLinesOf(account.record());
            adjustments[ACNO] = entered(lines, "DEBIT") - entered(lines, "CREDIT");
        }
        EXPECT_EQ(withoutZeros(cash), theirs.balances({"tag:kind=receipt|disb"}));
        EXPECT_EQ(withoutZeros(adjustments), theirs.balances({"tag:kind=journal"}));
    }
}

// --- The account summary

struct Summary : AtSample {
    QString totals() { return texts("txtCurrent txtPrior txtDollarChange txtPctChange"); }
    QString years() {
        const QAbstractItemModel& rows = *control<classes::a_grid>("grdSummary")->model();
        return rows.headerData(2, Qt::Horizontal).toString() + '|' +
               rows.headerData(3, Qt::Horizontal).toString();
    }
};

TEST_F(Summary, ShowsAndPrintsTheBalanceSheet) {
    FILE_ACCOUNT_SUMMARY screen;
    in(screen, [&] {
        EXPECT_EQ(row("grdSummary"), "1001|Cash in Bank|29,000.00|12,000.00|17,000.00|141.67");
        goTo("grdSummary", "1056");
        EXPECT_THAT(row("grdSummary").toStdString(), testing::EndsWith("|-4,000.00|-40.00"));
        EXPECT_EQ(totals(), "7,000.00|10,000.00|-3,000.00|-30.00");
        EXPECT_EQ(years(), "2024|2023");
        takePicture("summary");
        press("cmdPrint");
        EXPECT_EQ(control<classes::a_grid>("grdSummary")->currentRow(), 0);
    });
    ASSERT_EQ(printers.jobs.size(), 1u);
    EXPECT_THAT(
        printers.jobs[0].lines,
        testing::IsSupersetOf({"ACCOUNT SUMMARY",
                               "1001 | Cash in Bank | 29,000.00 | 12,000.00 | 17,000.00 | 141.67%",
                               "Total | 7,000.00 | 10,000.00 | (3,000.00) | (30.00%)"}));
}

TEST_F(Summary, FollowsEveryChoice) {
    store("1002", "PY11", amount("0.01")), store("1002", "EB1", amount("5000"));
    FILE_ACCOUNT_SUMMARY screen;
    in(screen, [&] {
        EXPECT_THAT(row("grdSummary", 1).toStdString(), testing::EndsWith("|49,999,900.00"));
        pick("cboInclude", 1);
        EXPECT_EQ(totals(), "-7,000.00|-10,000.00|3,000.00|-30.00");  // no rule for its sign
        press("cmdPrint");
        pick("cboInclude", 2), pick("cboACType", 1);
        EXPECT_EQ(column("grdSummary").join(' '), "1021");
        EXPECT_FALSE(control("txtPctChange")->isVisible());
        pick("cboInclude", 3), pick("cboGroupCode", 1), pick("cboYear", 1);
        EXPECT_FALSE(control("cboACType")->isVisible());
        EXPECT_EQ(years() + '|' + totals(), "2023|2022|30,000.00|0.00|30,000.00|0.00");
        takePicture("summary of a group");
        press("cmdPrint");
        pick("cboGroups", 1);
        EXPECT_EQ(column("grdSummary").size(), 0);
        answers.expect("NO DATA TO PRINT!");
        press("cmdPrint");
    });
    ASSERT_EQ(printers.jobs.size(), 2u);
    EXPECT_THAT(printers.jobs[0].lines,
                Contains("Total | (7,000.00) | (10,000.00) | 3,000.00 | (30.00%)"));
    EXPECT_THAT(printers.jobs[1].lines, Contains("FIXED"));
}

TEST_F(TrialBalance, TheDetailsHaveRoomInEverySize) {
    makeEverythingLong();
    for (const int percent : {92, 100, 125, 160}) {
        core::settings().gnDefSS = percent;
        FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS details(&window, chart().record(1), 1,
                                                   amount("-99,999,999,999.99"));
        details.show();
        for (const QLineEdit* box : details.findChildren<QLineEdit*>())
            EXPECT_LT(box->fontMetrics().horizontalAdvance(box->text()), box->width() - 6)
                << percent << ' ' << qPrintable(box->text());
        takePicture(QString("details-%1").arg(percent), &details);
    }
}

TEST_F(TrialBalance, AllHaveRoom) {
    makeEverythingLong();
    post("AJE-2024-000001", "100", false,
         {{"1056", amount("-9999999999.99")}, {"6003", amount("9999999999.99")}});
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNT_ADD_EDIT_GRID>(ChartRun()); });
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS>("1056", 1); });
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNT_SUMMARY>(); });
    expectRoomForAll([&] {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_WPREF>(chart(), ListedAccount{1, 1});
    });
}

}  // namespace
}  // namespace accounts
