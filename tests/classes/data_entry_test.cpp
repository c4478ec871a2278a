#include <gtest/gtest.h>

#include <QHeaderView>
#include <QMainWindow>
#include <QTabWidget>
#include <QTest>
#include <QTimer>

#include "classes/desk.h"
#include "classes/screens.h"
#include "classes/templates/blank_form_data_entry_add_edit.h"
#include "classes/templates/blank_form_data_entry_ok_cancel.h"
#include "classes/templates/blank_form_data_entry_w_grid.h"
#include "classes/templates/blank_form_no_data.h"
#include "classes/toolbars.h"
#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/errors.h"
#include "support/at_desk.h"
#include "support/every_write.h"
#include "support/mouse.h"
#include "support/sizes.h"
#include "tables/cursor.h"

namespace classes {

namespace {

using core::Button;
using core::Member;
using Journals = blank_form_data_entry_w_grid;
using Status = EntryScreen::Status;

struct DataEntry : AtDesk {
    // The edit stays open, with what was typed.
    template <class Screen>
    void expectSaveToFail(Screen& journals) {
        in(journals, [&] {
            press("cmdAdd");
            type("txtJCode", "04");
            type("txtDesc", "Payroll");
            answers.expect("UNABLE TO SAVE!");
            press("cmdAdd");
            EXPECT_EQ(journals.de_status, Status::ADD);
            EXPECT_EQ(text("txtDesc"), "Payroll");
        });
    }
    // Of the journals on the disk, by their codes.
    static std::map<QString, QString> descriptions(const QString& stem) {
        std::map<QString, QString> found;
        tables::Cursor journals(core::openMember(stem, Member::JRLS));
        while (journals.next())
            found[journals.text(journals.table().field("JCODE"))] =
                journals.text(journals.table().field("DESC"));
        return found;
    }

    const QString stem = user.makeClient("ABC");
    int returned = 0;  // screens that came back from the one above them
};

}  // namespace

TEST_F(DataEntry, AddsEditsAndDeletes) {
    Journals journals(stem);
    in(journals, [&] {
        press("cmdAdd");
        EXPECT_EQ(journals.de_status, Status::ADD);
        EXPECT_FALSE(journals.button(EntryScreen::Edit)->isEnabled());
        type("txtJCode", "02");
        answers.expect("DESCRIPTION NOT ENTERED!");
        press("cmdAdd");
        type("txtDesc", "Payroll");
        answers.expect("DUPLICATE ITEM ENTERED!");
        press("cmdAdd");
        EXPECT_EQ(journals.de_status, Status::ADD);
        type("txtJCode", "04");
        press("cmdAdd");
        EXPECT_EQ(journals.de_status, Status::DEFAULT);
        EXPECT_EQ(descriptions(stem)["04"], "Payroll");

        press("cmdEdit");
        type("txtDesc", "Wages");
        press("cmdEdit");
        EXPECT_EQ(descriptions(stem)["04"], "Wages");

        answers.expect("DELETE JOURNAL?", Button::Yes);
        answers.expect("DELETE JOURNAL?", Button::Yes);
        answers.expect("END OF FILE!");
        press("cmdDelete");
        EXPECT_EQ(descriptions(stem).size(), 3);
        EXPECT_EQ(answers.texts.value(2), "Delete the following journal?\n\n04 - Wages");
    });
}

TEST_F(DataEntry, TheNextRecordIsNotTypedIntoOneThatIsStillOpen) {
    Journals journals(stem);
    in(journals, [&] {
        key(Qt::Key_A, Qt::AltModifier), type("04\rPayroll");
        for (const Qt::Key command : {Qt::Key_A, Qt::Key_E, Qt::Key_D})
            answers.expect("NOT SAVED YET!"), key(command, Qt::AltModifier);
        EXPECT_EQ(text("txtDesc"), "Payroll");
        key(Qt::Key_S, Qt::AltModifier);
        EXPECT_EQ(descriptions(stem)["04"], "Payroll");
    });
}

TEST_F(DataEntry, TheToolbarWorksOnTheBoxWithTheCursor) {
    Journals journals(stem);
    auto* box = journals.findChild<a_textbox*>("txtDesc");
    box->valid = [&](LeftBy) { return box->text() != "wrong"; };
    in(journals, [&] {
        press("cmdTB_Edit");
        auto* edit = window.findChild<QWidget*>("cmdTB_Edit");
        EXPECT_TRUE(QTest::qWaitFor([&] { return !edit->isVisible(); }));
        type("txtDesc", "wrong");
        box->selectAll();
        press("cmdTB_Cut");
        EXPECT_EQ(box->text(), "");
        press("cmdTB_Paste");
        press("cmdTB_Save");
        EXPECT_EQ(journals.de_status, Status::EDIT);
        EXPECT_EQ(QApplication::focusWidget(), box);

        QTest::keyClicks(box, "General");
        press("cmdTB_Save");
        EXPECT_EQ(journals.de_status, Status::DEFAULT);
        EXPECT_TRUE(QTest::qWaitFor([&] { return edit->isVisible(); }));
        EXPECT_EQ(descriptions(stem)["01"], "General");

        press("cmdTB_Close");
        EXPECT_TRUE(journals.isReleased());
    });
}

// Another workstation writes while the screen is open.
void writeElsewhere(const QString& stem, const char* JCODE,
                    const std::function<void(tables::Record&)>& work) {
    tables::Cursor journal(core::openMember(stem, Member::JRLS), "JCODE");
    ASSERT_TRUE(journal.seek(JCODE));
    tables::Record changed = journal.record();
    work(changed);
    if (changed.isDeleted())
        tables::erase(journal.table(), changed.number());
    else
        tables::change(journal.table(), journal.record(), changed);
}

TEST_F(DataEntry, AnotherWorkstationsChangeIsNeitherLostNorHidden) {
    const auto renamed = [](tables::Record& journal) {
        journal.set(journal.layout().field("DESC"), "THEIRS");
    };
    const auto deleted = [](tables::Record& journal) { journal.markDeleted(); };
    struct Screen : Journals {
        using Journals::Journals, Journals::Others, Journals::others;
    };
    using Others = Screen::Others;
    const struct {
        const char* name;
        std::function<void(tables::Record&)> theirs;
        Others others;
        Button answer;
        Status state;
        QString shown, stored;
    } cases[] = {
        {"over a change", renamed, Others::Ask, Button::Yes, Status::DEFAULT, "MINE", "MINE"},
        {"a change stays", renamed, Others::Ask, Button::No, Status::EDIT, "THEIRS", "THEIRS"},
        {"back to the edit", renamed, Others::Ask, Button::Cancel, Status::EDIT, "MINE", "THEIRS"},
        {"a deleted one comes back", deleted, Others::Ask, Button::Yes, Status::DEFAULT, "MINE",
         "MINE"},
        {"deleted is deleted", deleted, Others::Ask, Button::No, Status::DEFAULT,
         "CASH DISBURSEMENTS", ""},
        {"not yet given up", deleted, Others::Ask, Button::Cancel, Status::EDIT, "MINE", ""},
        {"never over it", renamed, Others::Never, Button::Yes, Status::EDIT, "THEIRS", "THEIRS"},
        {"not even then", renamed, Others::Never, Button::No, Status::EDIT, "MINE", "THEIRS"},
    };
    int number = 0;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const QString client = user.makeClient("C" + QString::number(++number));
        Screen journals(client, "02");
        journals.others = each.others;
        in(journals, [&] {
            press("cmdEdit");
            type("txtDesc", "MINE");
            writeElsewhere(client, "02", each.theirs);
            answers.expect(each.others == Others::Ask ? "RECORD CHANGED!" : "UNABLE TO SAVE!",
                           each.answer);
            press("cmdEdit");
            EXPECT_EQ(journals.de_status, each.state);
            EXPECT_EQ(text("txtDesc"), each.shown);
            EXPECT_EQ(descriptions(client)["02"], each.stored);
        });
    }
}

TEST_F(DataEntry, WhatWasTypedStaysWhileTheirsCannotBeRead) {
    struct Interrupted : Journals {
        using Journals::Journals;
        tables::Written write(tables::Record& record, core::Against against) override {
            const tables::Written written = Journals::write(record, against);
            if (std::exchange(isAboutToFail, false))
                failing = std::make_unique<FailingReads>(1, FailingReads::FromThenOn);
            return written;
        }
        bool isAboutToFail = true;
        std::unique_ptr<FailingReads> failing;
    };
    Interrupted journals(stem, "02");
    in(journals, [&] {
        press("cmdEdit");
        type("txtDesc", "MINE");
        writeElsewhere(stem, "02", [](tables::Record& journal) {
            journal.set(journal.layout().field("DESC"), "THEIRS");
        });
        answers.expect("RECORD CHANGED!", Button::No), answers.expect("UNABLE TO SAVE!");
        press("cmdEdit");
        journals.failing.reset();
        EXPECT_EQ(text("txtDesc"), "MINE");
        answers.expect("RECORD CHANGED!", Button::Yes);
        press("cmdEdit");
    });
    EXPECT_EQ(descriptions(stem)["02"], "MINE");
}

TEST_F(DataEntry, ASaveThatFailsLeavesTheEditOpen) {
    struct Busy : Journals {
        using Journals::Journals;
        tables::Written write(tables::Record&, core::Against) override {
            throw tables::TableError(tables::Trouble::InUse, "ABC.B8", "in use");
        }
    };
    Busy journals(stem);
    expectSaveToFail(journals);
}

TEST_F(DataEntry, ACheckThatFailsToReadLeavesTheEditOpen) {
    struct Busy : Journals {
        using Journals::Journals;
        bool verify_key() override {
            throw tables::TableError(tables::Trouble::InUse, "ABC.B8", "in use");
        }
    };
    Busy journals(stem);
    expectSaveToFail(journals);
}

TEST_F(DataEntry, ASaveThatCannotBeReadAgainIsNotSaidToHaveFailed) {
    struct Unread : Journals {
        using Journals::Journals;
        void saved(Status) override {
            throw tables::TableError(tables::Trouble::Failed, "ABC.B8", "the network is gone");
        }
    };
    Unread journals(stem);
    in(journals, [&] {
        press("cmdAdd");
        type("txtJCode", "04");
        type("txtDesc", "Payroll");
        answers.expect("CHANGES WERE SAVED!");
        press("cmdAdd");
        EXPECT_EQ(journals.de_status, Status::DEFAULT);
        EXPECT_EQ(descriptions(stem)["04"], "Payroll");
    });
}

TEST_F(DataEntry, ALookupThatFailsLeavesTheEditOpen) {
    struct Looking : Journals {
        explicit Looking(const QString& stem) : Journals(stem) {
            auto* desc = findChild<a_textbox*>("txtDesc");
            looksUp("cmdBusy", desc, []() -> QString {
                throw tables::TableError(tables::Trouble::InUse, "ABC.B8", "in use");
            })->setParent(this);
            looksUp("cmdGivenUp", desc, []() -> QString {
                throw core::Abandoned();
            })->setParent(this);
        }
    };
    Looking journals(stem);
    in(journals, [&] {
        press("cmdEdit");
        type("txtDesc", "Typed");
        answers.expect("ERROR ENCOUNTERED!");
        window.findChild<QAbstractButton*>("cmdBusy")->click();
        window.findChild<QAbstractButton*>("cmdGivenUp")->click();
        EXPECT_EQ(journals.de_status, Status::EDIT);
        EXPECT_EQ(text("txtDesc"), "Typed");
    });
}

TEST_F(DataEntry, ClosingAsksOnlyWhenSomethingWouldBeLost) {
    const QString title = "EXIT AND LOSE CHANGES?";
    {
        Journals journals(stem);
        in(journals, [&] {
            press("cmdAdd");
            journals.close();
            EXPECT_TRUE(journals.isReleased());
        });
    }
    Journals journals(stem);
    in(journals, [&] {
        press("cmdEdit");
        type("txtDesc", "Lost");
        answers.expect(title, Button::No);
        journals.close();
        EXPECT_FALSE(journals.isReleased());
        answers.expect(title, Button::Yes);
        journals.close();
        EXPECT_TRUE(journals.isReleased());
    });
    EXPECT_EQ(descriptions(stem)["01"], "JOURNAL ENTRIES");
}

TEST_F(DataEntry, AWrongDateIsNotSavedAfterCancelWasOnlyTouched) {
    struct Dated : Journals {
        explicit Dated(const QString& stem) : Journals(stem) {
            edits("SETUP", new a_datebox("txtDate"))->setParent(this);
        }
    };
    Dated journals(stem);
    in(journals, [&] {
        press("cmdEdit");
        type("txtDate", "13/45/2024");
        auto* const cancel = window.findChild<QWidget*>("cmdCancel");
        QTest::mousePress(cancel, Qt::LeftButton);
        QTest::mouseMove(cancel, {-40, -40});
        QTest::mouseRelease(cancel, Qt::LeftButton, {}, {-40, -40});
        EXPECT_EQ(journals.de_status, Status::EDIT);
        answers.expect("Invalid Date Entered!");
        press("cmdEdit");
        EXPECT_EQ(journals.de_status, Status::EDIT);
    });
}

TEST_F(DataEntry, CancelReturnsToTheRecordBefore) {
    Journals journals(stem);
    in(journals, [&] {
        press("cmdNext");
        press("cmdAdd");
        EXPECT_EQ(text("txtDesc"), "");
        QTest::keyClick(window.findChild<QWidget*>("txtDesc"), Qt::Key_Escape);
        EXPECT_EQ(text("txtDesc"), "CASH RECEIPTS");
        EXPECT_EQ(journals.de_status, Status::DEFAULT);
        QTest::keyClick(&journals, Qt::Key_Escape);
        EXPECT_TRUE(journals.isReleased());
    });
}

TEST_F(DataEntry, WithoutRecordsOnlyAddWorks) {
    for (const char* code : {"01", "02", "03"})
        writeElsewhere(stem, code, [](tables::Record& journal) { journal.markDeleted(); });
    Journals journals(stem);
    in(journals, [&] {
        for (const char* name : {"cmdEdit", "cmdNext", "cmdPrior", "cmdPrint", "cmdDelete"}) {
            answers.expect("NO DATA IN FILE!");
            press(name);
        }
        press("cmdAdd");
        press("cmdCancel");
        EXPECT_EQ(journals.currentrecord(), 0u);
        press("cmdAdd");
        type("txtJCode", "07");
        type("txtDesc", "First");
        press("cmdAdd");
        EXPECT_EQ(journals.record().text(journals.record().layout().field("DESC")), "First");
    });
}

TEST_F(DataEntry, TypingSearchesTheList) {
    Journals journals(stem);
    in(journals, [&] {
        auto* pages = window.findChild<QTabWidget*>("pgfOne");
        press("opgSortBy_2");
        type("txtSearch", "cash rx");
        EXPECT_EQ(text("txtDesc"), "CASH RECEIPTS");
        QTest::keyClick(window.focusWidget(), Qt::Key_Return);
        EXPECT_EQ(pages->currentIndex(), 0);
        QTest::keyClick(window.focusWidget(), Qt::Key_Backspace);
        QTest::keyClick(window.focusWidget(), Qt::Key_Return);
        EXPECT_EQ(pages->currentIndex(), 1);
        answers.expect("END OF FILE!");
        press("cmdNext");
        press("cmdNext");
        EXPECT_EQ(text("txtDesc"), "JOURNAL ENTRIES");
        EXPECT_EQ(answers.texts.back(), "The LAST journal in this file has been reached!");
    });
}

// Whatever a person does. The list and the details show the same record afterwards.
TEST_F(DataEntry, ARowThatCannotBeReadClosesNothingAndTheListGoesBack) {
    struct Shared : Journals {
        using Journals::Journals;
        using Journals::list;
        bool isShareGone = false;
        void refreshed() override {
            if (std::exchange(isShareGone, false))
                throw tables::TableError(tables::Trouble::Failed, "ABC.B8", "no network");
        }
        void print() override { refreshed(); }
    };
    Shared journals(stem);
    in(journals, [&] {
        auto& list = *control<a_grid>("grdLookUp");
        auto& pages = *control<QTabWidget>("pgfOne");
        const auto clickRow = [&](int row) {
            mouse::click(*list.viewport(), list.visualRect(list.model()->index(row, 0)).center());
        };
        const struct {
            const char* way;
            std::function<void()> go;
            bool leadsToRow = true;
        } ways[] = {
            {"search", [&] { type("txtSearch", "02"); }},
            {"key", [&] { QTest::keyClick(&list, Qt::Key_Down); }},
            {"click", [&] { clickRow(1); }},
            {"button", [&] { press("cmdPrint"); }, false},
            {"page", [&] { key(Qt::Key_Tab, Qt::ControlModifier); }, false},
            {"tab", [&] { mouse::click(*pages.tabBar(), pages.tabBar()->tabRect(1).center()); },
             false},
        };
        for (const auto& [way, go, leadsToRow] : ways) {
            SCOPED_TRACE(way);
            pages.setCurrentIndex(0);
            list.goToRow(0);
            const auto before = journals.currentrecord();
            journals.isShareGone = true;
            answers.expect("ERROR ENCOUNTERED!");
            go();
            ASSERT_FALSE(journals.isReleased());
            EXPECT_FALSE(journals.isShareGone);
            EXPECT_EQ(journals.list->currentrecord(), journals.currentrecord());
            EXPECT_EQ(list.selectionModel()->selectedRows().value(0).row(), list.currentRow());
            EXPECT_EQ(journals.currentrecord(), before);
            if (!leadsToRow) continue;
            go();
            EXPECT_NE(journals.currentrecord(), before);
            EXPECT_EQ(text("txtDesc"), "CASH RECEIPTS");
        }
    });
}

// Or the next command would take the record that was saved last.
TEST_F(DataEntry, WhoeverComesToTheListTypesWhatHeSeeks) {
    struct Shared : Journals {
        using Journals::Journals;
        bool isShareGone = false;
        void refreshed() override {
            if (std::exchange(isShareGone, false))
                throw tables::TableError(tables::Trouble::Failed, "ABC.B8", "no network");
        }
    };
    Shared journals(stem);
    in(journals, [&] {
        auto& tabs = *control<QTabWidget>("pgfOne")->tabBar();
        const auto turnBack = [&] {
            key(Qt::Key_Backtab, Qt::ControlModifier | Qt::ShiftModifier);
        };
        const struct {
            const char* way;
            std::function<void()> go;
            const char* cursorIn;
        } ways[] = {
            {"keys", turnBack, "txtSearch"},
            {"tab", [&] { mouse::click(tabs, tabs.tabRect(0).center()); }, "txtSearch"},
            {"no network",
             [&] {
                 journals.isShareGone = true;
                 answers.expect("ERROR ENCOUNTERED!");
                 turnBack();
             },
             "txtSearch"},
            {"order", [&] { turnBack(), mouse::click(*control("opgSortBy_1")); }, "opgSortBy_1"},
            {"button", [&] { turnBack(), mouse::click(*control("cmdNext")); }, "cmdNext"},
        };
        for (const auto& [way, go, cursorIn] : ways) {
            SCOPED_TRACE(way);
            press("cmdEdit"), press("cmdEdit");
            // Enter begins the next record, and does not open the saved one again.
            EXPECT_EQ(window.focusWidget()->objectName(), "cmdAdd");
            go();
            EXPECT_EQ(window.focusWidget()->objectName(), cursorIn);
            const char* const sought = text("txtJCode") == "03" ? "01" : "03";
            type(sought);
            EXPECT_EQ(text("txtJCode"), sought);
        }
    });
}

TEST_F(DataEntry, ADateIsSearchedWhereItSorts) {
    writeElsewhere(stem, "02", [](tables::Record& journal) {
        journal.set(journal.layout().field("SETUP"), QDate(2024, 2, 29));
    });
    struct Dates : EntryScreen {
        explicit Dates(const QString& stem)
            : EntryScreen("dates", "Journals", core::openMember(stem, Member::JRLS),
                          {{"JCODE", "Journal Code"}, {"SETUP", "Date Added"}}) {
            addList();
            addFields()->add("Journal Code", shows("JCODE", new a_textbox("txtJCode", 2)));
            addButtons({Edit, Next, Cancel});
        }
    } dates(stem);
    in(dates, [&] {
        press("opgSortBy_2");
        press("cmdNext");
        EXPECT_NE(text("txtJCode"), "02");
        type("cntDSearch", "2/29/24");
        EXPECT_EQ(text("txtJCode"), "02");
        press("cmdNext");
        type("cntDSearch", "1/31/24");
        QTest::keyClick(window.focusWidget(), Qt::Key_Up);
        EXPECT_NE(text("txtJCode"), "02");
        QTest::keyClick(window.focusWidget(), Qt::Key_Up, Qt::ControlModifier);  // a month later
        EXPECT_EQ(text("txtJCode"), "02");
        QTest::keyClick(window.focusWidget(), Qt::Key_Return);
        EXPECT_EQ(dates.findChild<a_pageframe*>()->activePage(), 2);
    });
}

TEST_F(DataEntry, KeysAreEnough) {
    Journals journals(stem);
    in(journals, [&] {
        const auto alt = [&](Qt::Key key) {
            QTest::keyClick(window.focusWidget(), key, Qt::AltModifier);
        };
        alt(Qt::Key_N);
        EXPECT_EQ(text("txtDesc"), "CASH RECEIPTS");
        alt(Qt::Key_P);  // Print has a key of its own
        EXPECT_EQ(text("txtDesc"), "JOURNAL ENTRIES");
        alt(Qt::Key_A);
        QTest::keyClicks(window.focusWidget(), "07");
        QTest::keyClick(window.focusWidget(), Qt::Key_Return);
        QTest::keyClicks(window.focusWidget(), "Wages");
        alt(Qt::Key_N);  // is switched off, and types no letter
        alt(Qt::Key_S);
        EXPECT_EQ(descriptions(stem)["07"], "Wages");
    });
}

TEST_F(DataEntry, ASearchFindsWhatAColleagueHasJustAdded) {
    Journals journals(stem);
    in(journals, [&] {
        const tables::Table JRLS = core::openMember(stem, Member::JRLS);
        tables::Record theirs = JRLS.newRecord();
        theirs.set(JRLS.field("JCODE"), "77");
        tables::append(JRLS, theirs);
        type("txtSearch", "77");
        EXPECT_EQ(text("txtJCode"), "77");
    });
}

TEST_F(DataEntry, TheArrowsLeadThroughTheListAndEnterTakesTheRow) {
    Journals journals(stem);
    in(journals, [&] {
        type("txtSearch", "01");
        for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Down, Qt::Key_Up})
            QTest::keyClick(window.focusWidget(), key);
        EXPECT_EQ(text("txtJCode"), "02");
        QTest::keyClick(window.focusWidget(), Qt::Key_Return);
        EXPECT_EQ(journals.findChild<a_pageframe*>()->activePage(), 2);
        EXPECT_EQ(text("txtJCode"), "02");
    });
}

TEST_F(DataEntry, ScreensThreeDeepComeBackOnTheirRecords) {
    struct Nested : Journals {
        Nested(const QString& stem, DataEntry& test, int depth)
            : Journals(stem), stem(stem), test(test), depth(depth) {}
        void print() override {
            Nested next(stem, test, depth + 1);
            test.in(next, [&] { next.goDeeper(); });
        }
        void goDeeper() {
            for (int i = 0; i < depth; ++i)
                button(Next)->click();
            const auto before = currentrecord();
            EXPECT_EQ(before, tables::RecordNumber(depth + 1));
            if (depth < 2) button(Print)->click();
            EXPECT_TRUE(isVisible());
            EXPECT_TRUE(toolbar->isVisible());
            EXPECT_TRUE(isAncestorOf(QApplication::focusWidget()));
            EXPECT_EQ(currentrecord(), before);
            ++test.returned;
        }
        const QString stem;
        DataEntry& test;
        const int depth;
    };
    Nested first(stem, *this, 0);
    in(first, [&] { first.goDeeper(); });
    EXPECT_EQ(returned, 3);
}

// No step makes a person wait, whatever the size of the chart of accounts.
TEST_F(DataEntry, TwentyThousandAccounts) {
    struct Accounts : EntryScreen {
        explicit Accounts(const QString& stem)
            : EntryScreen("accounts", "Accounts", core::openMember(stem, Member::COA),
                          {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}}) {
            addList();
            addButtons({Add, Edit, Next, Prior, Print, Delete, Cancel});
        }
        ListView& view() { return *list; }
    };
    {
        const tables::Table accounts = core::openMember(stem, Member::COA);
        tables::Unit::run(accounts, [&](tables::Unit& unit) {
            tables::Record account = accounts.newRecord();
            for (int i = 0; i < 20000; ++i) {
                const int number = i * 7919 % 20000;
                account.set(accounts.field("PK"), i + 1);
                account.set(accounts.field("ACNO"), QString::number(number).rightJustified(5, '0'));
                account.set(accounts.field("ACNA"), "Account " + QString::number(number * 13));
                unit.append(accounts, account);
            }
        });
    }
    QElapsedTimer clock;
    const auto lap = [&](const char* step) {
        QCoreApplication::processEvents();
        const qint64 time = clock.restart();
        RecordProperty(step, int(time));
        EXPECT_LT(time, 2000) << step;  // a busy machine, and a program for developers
    };
    clock.start();
    Accounts accounts(stem);
    in(accounts, [&] {
        lap("open");
        press("opgSortBy_2");
        lap("sort");
        type("txtSearch", "ACCOUNT 1300");
        lap("search");
        for (int row = 0; row < 20000; row += 1000) {
            accounts.view().grdLookUp->goToRow(row);
            QCoreApplication::processEvents();
        }
        lap("scroll");
        press("cmdNext");
        lap("next");
        press("cmdEdit");
        press("cmdEdit");
        lap("save");
    });
}

TEST_F(DataEntry, OneRecordIsChangedInPlace) {
    blank_form_data_entry_ok_cancel company(stem);
    in(company, [&] {
        const auto* ok = company.button(EntryScreen::OK);
        press("cmdEdit");
        EXPECT_FALSE(ok->isEnabled());
        type("txtCompany", "Smith");
        press("cmdCancel");
        EXPECT_TRUE(ok->isEnabled());
        EXPECT_EQ(text("txtCompany"), "Miller & Sons");
        press("cmdEdit");
        type("txtCompany", "Smith");
        press("cmdEdit");
        press("cmdOK");
        EXPECT_TRUE(company.isReleased());
    });
    EXPECT_EQ(core::profileOf(stem).text(core::profileOf(stem).layout().field("COMPANY")), "Smith");
}

TEST_F(DataEntry, ADialogAnswersAfterOkOnly) {
    for (const auto& [button, isOk] : {std::pair("cmdOK", true), {"cmdCancel", false}}) {
        blank_form_no_data dates;
        in(dates, [&, name = button] {
            type("cntTo", "1/1/1999");
            answers.expect("INVALID DATES!");
            press("cmdOK");
            type("cntTo", "13/13/13");
            if (QByteArray(name) == "cmdOK") {
                answers.expect("Invalid Date Entered!");
                press(name);
                type("cntTo", "12/31/2049");
            }
            press(name);
            EXPECT_TRUE(dates.isReleased());
        });
        EXPECT_EQ(dates.llOk2Continue, isOk);
    }
}

TEST_F(DataEntry, CodesArePickedFromAList) {
    {
        const tables::Table codes = core::openMember(stem, Member::LUPS);
        for (const char* code : {"NORTH", "SOUTH", "SOUTH EAST"}) {
            tables::Record group = codes.newRecord();
            group.set(codes.field("FTYPE"), "G1");
            group.set(codes.field("CODE"), code);
            tables::append(codes, group);
        }
    }
    blank_form_data_entry_add_edit accounts(stem);
    const auto pick = [&](const char* keys, Qt::Key last) {
        QTimer::singleShot(0, &accounts, [=, this] {
            QTest::keyClicks(window.focusWidget(), keys);
            QTest::keyClick(window.focusWidget(), last);
        });
        press("cmdLU_G1");
    };
    in(accounts, [&] {
        press("cmdAdd");
        type("txtACNO", "1000");
        type("txtACNA", "Cash");
        pick("so", Qt::Key_Return);
        EXPECT_EQ(text("txtG1"), "SOUTH");
        EXPECT_EQ(accounts.focusWidget()->objectName(), "txtG1S");
        pick("n", Qt::Key_Escape);
        EXPECT_EQ(text("txtG1"), "SOUTH");
        EXPECT_EQ(accounts.focusWidget()->objectName(), "txtG1");
        answers.expect("NO PRIOR ENTRIES TO LOOKUP!");
        press("cmdLU_G1S");
        press("cmdAdd");
        EXPECT_EQ(accounts.de_status, Status::DEFAULT);
        EXPECT_EQ(accounts.record().integer(accounts.record().layout().field("PK")), 1);
        EXPECT_EQ(accounts.record().text(accounts.record().layout().field("G1")), "SOUTH");

        press("cmdAdd");
        type("txtACNO", "1000");
        type("txtACNA", "Cash again");
        answers.expect("DUPLICATE ITEM ENTERED!");
        press("cmdAdd");
        EXPECT_EQ(accounts.de_status, Status::ADD);
    });
}

TEST_F(DataEntry, AnAccountIsTheSameInOtherLetters) {
    const tables::Table table = core::openMember(stem, Member::COA);
    tables::Record old = table.newRecord();
    old.set(table.field("ACNO"), "a100");
    core::appendAccount(table, old);
    core::selectedClient().gcACPIC = "XXXX";
    core::selectedClient().gnACLEN = 4;
    blank_form_data_entry_add_edit accounts(stem);
    in(accounts, [&] {
        press("cmdAdd");
        type("txtACNO", "A100");
        type("txtACNA", "Cash");
        answers.expect("DUPLICATE ITEM ENTERED!");
        press("cmdAdd");
        EXPECT_EQ(accounts.de_status, Status::ADD);
    });
}

TEST_F(DataEntry, ScreensAreFoundByTheirNames) {
    nameScreen("journals", [this](const Arguments& arguments) {
        return std::make_unique<Journals>(stem, arguments.value(0));
    });
    QTimer::singleShot(0, desk, [&] {
        EXPECT_EQ(text("txtDesc"), "CASH RECEIPTS");
        desk->top()->release();
    });
    runNamed("JOURNALS", {"02"});
    EXPECT_THROW(runNamed("FILE_OF_TOMORROW"), BadArguments);
    forgetNames();
}

TEST_F(DataEntry, TipsSayWhatARecordIsCalled) {
    Journals journals(stem);
    in(journals, [&] {
        EXPECT_EQ(control("cmdPrint")->toolTip(), "Print the current journal.");
        EXPECT_EQ(control("cmdReports")->toolTip(), "Print a journal report.");
    });
    Journals nameless(stem);
    nameless.table_description.clear();
    in(nameless, [&] {
        EXPECT_EQ(control("cmdAdd")->toolTip(), "Add new record.");
        EXPECT_EQ(control("cmdReports")->toolTip(), "Print reports for this table.");
    });
}

TEST_F(DataEntry, HasRoomInEverySize) {
    expectRoomForAll([this] { return std::make_unique<Journals>(stem, "02"); });
    expectRoomForAll([this] { return std::make_unique<blank_form_data_entry_add_edit>(stem); });
    expectRoomForAll([this] { return std::make_unique<blank_form_data_entry_ok_cancel>(stem); });
    expectRoomForAll([] { return std::make_unique<blank_form_no_data>(); });
}

}  // namespace classes
