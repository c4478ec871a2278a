#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QHeaderView>
#include <QMainWindow>
#include <QScrollBar>
#include <QTest>
#include <QTimer>

#include "classes/desk.h"
#include "classes/entry_screen.h"
#include "classes/fields.h"
#include "classes/lists/a_entrygrid.h"
#include "core/client/selected_client.h"
#include "support/at_desk.h"
#include "support/client.h"
#include "support/mouse.h"
#include "support/real_windows.h"
#include "support/sizes.h"
#include "support/typist.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace classes {

namespace {

using core::asking;
using tables::Money;
using tables::RowList;

const std::map<QString, QString> chart = {{"100-10", "Cash in Bank"},
                                          {"400-10", "Sales"},
                                          {"600-10", "Rent Expense"},
                                          {"600-20", "Wages and Salaries"}};

// The lines of a journal entry: an account, and a debit or a credit.
struct JournalEntry : a_form {
    JournalEntry() : a_form("JournalEntry", "Journal Entry") {
        txtACNO = new a_textbox("txtACNO");
        txtACNO->setMask("999-99");
        for (const auto& [name, box] :
             {std::pair("txtDebit", &txtDebit), {"txtCredit", &txtCredit}})
            *box = new a_numberbox(name, "9,999,999,999.99");

        grdEntries = new a_entrygrid("grdEntries", lines,
                                     {{"ACNO", "Account Number"},
                                      {"ACNA", "Account Name"},
                                      {"DEBIT", "Debit"},
                                      {"CREDIT", "Credit"}});
        grdEntries->enter("ACNO", txtACNO).valid = [this](LeftBy by) { return isAccount(by); };
        auto& debit = grdEntries->enter("DEBIT", txtDebit);
        debit.entered = [this] { propose(*txtDebit, "CREDIT"); };
        debit.left = [this](LeftBy by) {
            if (line().money("DEBIT").isZero()) return;
            line().set("CREDIT", Money());
            update_totals();
            if (by == LeftBy::Tab || by == LeftBy::Enter)
                grdEntries->go(grdEntries->currentRow() + 1);
        };
        auto& credit = grdEntries->enter("CREDIT", txtCredit);
        credit.entered = [this] { propose(*txtCredit, "DEBIT"); };
        credit.left = [this](LeftBy) {
            if (!line().money("CREDIT").isZero()) line().set("DEBIT", Money());
            update_totals();
        };
        grdEntries->changed = [this] { ++changes; };

        auto* fields = new Fields(this);
        fields->add("&Description", txtDesc = new a_textbox("txtDesc", 40));
        fields->addWide(grdEntries);
        txtDebits = new a_numberbox("txtDebits", a_numberbox::Total);
        txtCredits = new a_numberbox("txtCredits", a_numberbox::Total);
        for (auto* total : {txtDebits, txtCredits})
            total->setReadOnly(true);
        fields->add("Totals", {txtDebits, txtCredits});
        fields->add(cmdSave = new a_commandbutton("cmdSave", "&Save"));
        update_totals();
    }

    RowList::Row& line() { return lines[lines.current()]; }

    bool isAccount(LeftBy by) {
        if (txtACNO->isEmpty() || (by != LeftBy::Tab && by != LeftBy::Enter)) return true;
        const auto account = chart.find(txtACNO->text());
        if (account == chart.end()) {
            asking().agree("ACCOUNT NOT FOUND!  ADD?", txtACNO->text());
            txtACNO->setText({});
            return false;
        }
        line().set("ACNA", account->second);
        return true;
    }

    // The amount by which the other side is greater.
    void propose(a_numberbox& box, const char* other) {
        const Money more =
            lines.sum(other) - lines.sum(other == QByteArray("DEBIT") ? "CREDIT" : "DEBIT");
        if (box.money().isZero() && line().money(other).isZero() && more > Money())
            box.setMoney(more);
    }

    void update_totals() {
        txtDebits->setMoney(lines.sum("DEBIT"));
        txtCredits->setMoney(lines.sum("CREDIT"));
        const bool hasEmpty = std::any_of(lines.begin(), lines.end(), [](const RowList::Row& each) {
            return each.money("DEBIT").isZero() && each.money("CREDIT").isZero();
        });
        if (!hasEmpty) lines.add("", "", Money(), Money());
        grdEntries->refresh();
    }

    RowList lines{"ACNO C(20), ACNA C(40), DEBIT N(17,2), CREDIT N(17,2)"};
    a_entrygrid* grdEntries;
    a_textbox* txtACNO;
    a_numberbox *txtDebit, *txtCredit, *txtDebits, *txtCredits;
    a_textbox* txtDesc;
    a_commandbutton* cmdSave;
    int changes = 0;
};

// An amount is distributed over accounts, and what is left stands in a line of its own.
struct Distribution : a_form {
    explicit Distribution(Money amount = Money::fromUnits(100))
        : a_form("Distribution", "Distribution"), amount(amount) {
        lines.add("", "", "Rent for May", amount);
        txtACNO = new a_textbox("txtACNO", 20);
        txtACNO->setCapitals();
        grdEntry = new a_entrygrid("grdEntry", lines,
                                   {{"ACNO", "Account No"},
                                    {"cmdDelete", ""},
                                    {"ACNA", "Account Name"},
                                    {"DESC", "Memo"},
                                    {"DEBIT", "Amount"},
                                    {"cmdLookup", ""}});
        grdEntry->enter("ACNO", txtACNO).valid = [this](LeftBy by) { return isAccount(by); };
        grdEntry->enter("DESC", new a_textbox("txtMemo", 60));
        grdEntry->enter("DEBIT", new a_numberbox("txtDebit")).left = [this](LeftBy by) {
            if (by != LeftBy::Tab && by != LeftBy::Enter) return;
            const QString memo = line().text("DESC");
            dropOpenLine();
            if (addRest(memo)) grdEntry->go(int(lines.size()) - 1, "ACNO");
        };
        grdEntry->addButton("cmdDelete", "ae_delete", "Delete the Transaction",
                            QKeySequence("Ctrl+Del"), [this] { deleteLine(); });
        grdEntry->addButton("cmdLookup", "e_lookup", "Lookup Account Number", QKeySequence("F4"),
                            [this] { lookUp(); });
        grdEntry->lineWanted = [this] {
            if (!lines.isEmpty()) return;
            lines.add("", "", "", Money());
            grdEntry->go(0);
        };
        auto* whole = new QVBoxLayout(this);
        whole->addWidget(grdEntry);
        whole->addLayout(new Buttons({new a_commandbutton("cmdSave", "&Save")}));
    }

    RowList::Row& line() { return lines[lines.current()]; }
    static bool isOpen(const RowList::Row& each) { return each.text("ACNO").trimmed().isEmpty(); }

    bool isAccount(LeftBy by) {
        if (by != LeftBy::Tab && by != LeftBy::Enter) return true;
        if (txtACNO->isEmpty()) return lookUp();
        for (const auto& [number, name] : chart)
            if (name.toUpper().startsWith(txtACNO->text()) || number.startsWith(txtACNO->text())) {
                txtACNO->setText(number);
                line().set("ACNA", name);
                return true;
            }
        asking().tell("ACCOUNT NOT FOUND!", txtACNO->text());
        txtACNO->setText({});
        return false;
    }
    bool lookUp() {
        const QString number = pick();
        if (number.isEmpty()) {
            grdEntry->go(int(lines.current()), "ACNO");
            return false;
        }
        line().set("ACNO", number);
        line().set("ACNA", chart.at(number));
        grdEntry->go(int(lines.current()), "DESC");
        return true;
    }
    void dropOpenLine() {
        if (!isOpen(lines[0]) && isOpen(lines[lines.size() - 1])) lines.remove(lines.size() - 1);
    }
    bool addRest(const QString& memo) {
        const Money rest = amount - lines.sum("DEBIT");
        if (rest.isZero()) return false;
        lines.add("", "", memo, rest);
        return true;
    }
    void deleteLine() {
        const QString memo = line().text("DESC");
        const std::size_t row = lines.current();
        if (row + 1 < lines.size() && isOpen(lines[lines.size() - 1]))
            lines.remove(lines.size() - 1);
        lines.remove(row);
        addRest(memo);
        grdEntry->countAsTyped();
        grdEntry->go(int(lines.current()), "ACNO");
    }

    const Money amount;
    RowList lines{"ACNO C(20), ACNA C(30), DESC C(30), DEBIT N(17,2)"};
    a_entrygrid* grdEntry;
    a_textbox* txtACNO;
    std::function<QString()> pick = [] { return QString(); };  // from the list of accounts
};

struct EntryGrid : AtDesk {
    QWidget* cursor() { return QApplication::focusWidget(); }
    QString at() { return cursor() ? cursor()->objectName() : QString(); }
    // Texts as they are typed, with \t for Tab and \n for Enter.
    void type(const QString& text) {
        for (QChar c : text) {
            if (c == '\t')
                QTest::keyClick(cursor(), Qt::Key_Tab);
            else if (c == '\n')
                QTest::keyClick(cursor(), Qt::Key_Return);
            else
                QTest::keyClick(cursor(), c.toLatin1());
        }
    }
    void press(Qt::Key key, Qt::KeyboardModifiers with = {}) {
        QTest::keyClick(cursor(), key, with);
    }
    static void click(a_grid& grid, int row, int column, Qt::KeyboardModifiers keys = {}) {
        const QRect cell = grid.visualRect(grid.model()->index(row, column));
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, keys, cell.center());
    }
    // A line for each row, with these columns.
    static std::string shown(const RowList& rows, std::initializer_list<const char*> columns) {
        QString all;
        for (const RowList::Row& row : rows) {
            for (const char* column : columns)
                all += (rows.columns()[std::size_t(rows.column(column))].type == 'N'
                            ? row.money(column).toString()
                            : row.text(column)) +
                       '|';
            all += '\n';
        }
        return all.toStdString();
    }
};

}  // namespace

TEST_F(EntryGrid, AnEntryIsTypedWithoutTheMouse) {
    JournalEntry entry;
    in(entry, [&] {
        entry.txtDesc->setFocus();
        type("Rent\t");
        EXPECT_EQ(at(), "txtACNO");
        type("60010\t250\t");
        EXPECT_EQ(entry.lines.current(), 1u);
        EXPECT_EQ(at(), "txtACNO");
        type("10010\t");
        EXPECT_EQ(at(), "txtDebit");
        type("\t");
        EXPECT_EQ(entry.txtCredit->text(), "250.00");  // what is missing
        type("\t");
        EXPECT_EQ(
            shown(entry.lines, {"ACNO", "ACNA", "DEBIT", "CREDIT"}),
            "600-10|Rent Expense|250.00|0.00|\n100-10|Cash in Bank|0.00|250.00|\n||0.00|0.00|\n");
        EXPECT_EQ(entry.txtCredits->text(), "250.00");
        type("\t\t\t");  // the empty line, and out
        EXPECT_EQ(at(), "cmdSave");
        press(Qt::Key_Backtab, Qt::ShiftModifier);
        EXPECT_EQ(at(), "txtCredit");
    });
}

TEST_F(EntryGrid, ARefusedValueKeepsTheCursor) {
    JournalEntry entry;
    in(entry, [&] {
        entry.grdEntries->setFocus();
        for (const char* key : {"\t", "\n"}) {
            type("999");
            answers.expect("ACCOUNT NOT FOUND!  ADD?", core::Button::No);
            type(key);
            EXPECT_EQ(at(), "txtACNO");
            EXPECT_EQ(entry.txtACNO->text(), "");
        }
        // Whoever leaves with the mouse or an arrow is not asked; what he typed stands in the line.
        type("999");
        click(*entry.grdEntries, 0, 2);
        EXPECT_EQ(at(), "txtDebit");
        EXPECT_EQ(entry.lines[0].text("ACNO"), "999-");
    });
}

TEST_F(EntryGrid, EscTakesBackWhatWasTypedInTheCell) {
    JournalEntry entry;
    in(entry, [&] {
        entry.grdEntries->setFocus();
        type("60010\t12");
        press(Qt::Key_Escape);
        EXPECT_EQ(entry.txtDebit->selectedText(), "0.00");
        type("500\t10010\t\t7,");
        press(Qt::Key_Escape);
        EXPECT_EQ(entry.txtCredit->selectedText(), "500.00");  // as it was offered
        type("x");
        press(Qt::Key_Escape);
        EXPECT_FALSE(entry.isReleased());
        type("\t");
        EXPECT_EQ(shown(entry.lines, {"ACNO", "DEBIT", "CREDIT"}),
                  "600-10|500.00|0.00|\n100-10|0.00|500.00|\n|0.00|0.00|\n");
        press(Qt::Key_Escape);  // nothing was typed here
        EXPECT_TRUE(entry.isReleased());
    });
}

TEST_F(EntryGrid, ACheckMayRemoveItsLine) {
    struct Lines : a_form {
        Lines() : a_form("Lines", "Lines") {
            for (const char* number : {"1", "2", "3"})
                lines.add(number);
            grid = new a_entrygrid("grid", lines, {{"ACNO", "Account No"}});
            auto* box = new a_textbox("txtACNO", 20);
            grid->enter("ACNO", box).valid = [this, box](LeftBy) {
                if (box->text() == "x") lines.remove(lines.current());
                return true;
            };
            (new QVBoxLayout(this))->addWidget(grid);
        }
        RowList lines{"ACNO C(20)"};
        a_entrygrid* grid;
    } screen;
    in(screen, [&] {
        screen.grid->go(0);
        type("x");
        press(Qt::Key_Down);
        EXPECT_EQ(shown(screen.lines, {"ACNO"}), "2|\n3|\n");
        screen.grid->go(1);
        type("x");
        press(Qt::Key_Down);
        EXPECT_EQ(shown(screen.lines, {"ACNO"}), "2|\n");
        type("x\t");
        EXPECT_TRUE(screen.lines.isEmpty());
    });
}

TEST_F(EntryGrid, AClickThatSlipsToTheNextLineFillsInTheOneItBeganIn) {
    JournalEntry entry;
    entry.lines.add("400-10", "Sales", Money::fromUnits(7), Money());
    entry.grdEntries->refresh();
    in(entry, [&] {
        QWidget* const ground = entry.grdEntries->viewport();
        const auto cell = [&](int row) {
            const QModelIndex index = entry.grdEntries->model()->index(row, 2);
            return entry.grdEntries->visualRect(index).center();
        };
        QTest::mousePress(ground, Qt::LeftButton, {}, cell(0));
        QMouseEvent slip(QEvent::MouseMove, cell(1), ground->mapToGlobal(cell(1)), Qt::NoButton,
                         Qt::LeftButton, {});
        QApplication::sendEvent(ground, &slip);
        QTest::mouseRelease(ground, Qt::LeftButton, {}, cell(1));
        type("500");
        EXPECT_TRUE(entry.write_buffer());
        EXPECT_EQ(entry.lines[0].money("DEBIT").toString(), "500.00");
        EXPECT_EQ(entry.lines[1].money("DEBIT").toString(), "7.00");
    });
}

TEST_F(EntryGrid, AClickThatSlipsOntoAButtonDoesNotPressIt) {
    Distribution payment;
    int picked = 0;
    payment.pick = [&] { return ++picked, QString(); };
    in(payment, [&] {
        click(*payment.grdEntry, 0, 5);
        EXPECT_EQ(picked, 1);
        QWidget* const ground = payment.grdEntry->viewport();
        const auto cell = [&](int column) {
            const QModelIndex index = payment.grdEntry->model()->index(0, column);
            return payment.grdEntry->visualRect(index).center();
        };
        QTest::mousePress(ground, Qt::LeftButton, {}, cell(3));
        QTest::mouseRelease(ground, Qt::LeftButton, {}, cell(5));
        EXPECT_EQ(picked, 1);
    });
}

TEST_F(EntryGrid, ADoubleClickDeletesOneLine) {
    Distribution payment;
    payment.lines.clear();
    for (const char* number : {"600-10", "600-20", "400-10"})
        payment.lines.add(number, "", "", Money::fromUnits(10));
    payment.lines.add("100-10", "", "", Money::fromUnits(70));
    payment.grdEntry->refresh();
    in(payment, [&] {
        QWidget* const ground = payment.grdEntry->viewport();
        const QModelIndex index = payment.grdEntry->model()->index(0, 1);
        const QPoint button = payment.grdEntry->visualRect(index).center();
        QTest::mouseClick(ground, Qt::LeftButton, {}, button);
        QTest::mouseDClick(ground, Qt::LeftButton, {}, button);
        QTest::mouseRelease(ground, Qt::LeftButton, {}, button);
        EXPECT_EQ(shown(payment.lines, {"ACNO"}), "600-20|\n400-10|\n100-10|\n|\n");
    });
}

TEST_F(EntryGrid, AClickBesideTheCellsLeavesTheCursorWhereItIs) {
    JournalEntry entry;
    entry.lines[0].set("ACNO", "600-10");
    entry.grdEntries->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    entry.grdEntries->refresh();
    in(entry, [&] {
        a_entrygrid& grid = *entry.grdEntries;
        const struct {
            const char* what;
            const QWidget* part;
            QPoint place;
        } clicks[] = {{"frame", &grid, {0, grid.height() / 2}},
                      {"heading", grid.horizontalHeader()->viewport(), {5, 5}},
                      {"scroll bar", grid.verticalScrollBar(), {}},
                      {"below", grid.viewport(), {20, grid.viewport()->height() - 5}}};
        for (const auto& click : clicks) {
            SCOPED_TRACE(click.what);
            entry.lines[0].set("DEBIT", Money());
            grid.go(0, "DEBIT");
            mouse::click(*click.part, click.place);
            type("12");
            EXPECT_EQ(entry.txtDebit->text(), "12");
            // From another box it leads into no cell, where typing does nothing.
            mouse::click(*entry.txtDesc);
            mouse::click(*click.part, click.place);
            type("10 \n7");
            EXPECT_EQ(shown(entry.lines, {"ACNO", "DEBIT", "CREDIT"}),
                      "600-10|12.00|0.00|\n|0.00|0.00|\n");
            type("\t");
            EXPECT_EQ(at(), "txtDebit");
        }
    });
}

// The greyed ones of a row that can only be looked at do nothing with what is typed, either.
TEST_F(EntryGrid, WhatIsTypedWhereNothingCanBeFilledInChangesNothing) {
    JournalEntry entry;
    entry.lines[0].set("ACNO", "600-10");
    entry.grdEntries->setReadOnly(true);
    in(entry, [&] {
        click(*entry.grdEntries, 0, 2);
        type("10\n");
        EXPECT_EQ(shown(entry.lines, {"ACNO", "DEBIT", "CREDIT"}), "600-10|0.00|0.00|\n");
    });
}

TEST_F(EntryGrid, SavingStoresTheCellFirst) {
    JournalEntry entry;
    in(entry, [&] {
        entry.grdEntries->setFocus();
        type("60010\t1234.5");
        EXPECT_TRUE(entry.write_buffer());
        EXPECT_EQ(entry.lines[0].money("DEBIT").toString(), "1234.50");
        EXPECT_EQ(entry.txtDebits->text(), "1,234.50");
        EXPECT_EQ(at(), "txtDebit");
        // The save came to nothing, and typing goes on.
        press(Qt::Key_End);
        press(Qt::Key_Backspace);
        type("7");
        entry.grdEntries->refresh();
        EXPECT_TRUE(entry.write_buffer());
        EXPECT_EQ(entry.lines[0].money("DEBIT").toString(), "1234.57");
    });
}

// The lines of an entry are switched, saved and asked about together with its fields.
TEST_F(EntryGrid, BelongsToTheRecordThatIsEdited) {
    NewUser user;
    struct Entries : EntryScreen {
        explicit Entries(const QString& stem)
            : EntryScreen("ENTRIES", "Entries", core::openMember(stem, core::Member::JRLS),
                          {{"JCODE", "Journal"}, {"DESC", "Description"}}) {
            addList();
            lines.add("1000", Money::fromUnits(5));
            grid = new a_entrygrid("grdEntries", lines, {{"ACNO", "Account"}, {"AMT", "Amount"}});
            auto* box = new a_numberbox("txtAMT");
            grid->enter("AMT", box).valid = [box](LeftBy) { return box->money() != Money(); };
            grid->setReadOnly(true);
            auto* fields = addFields();
            fields->add("Description", edits("DESC", new a_textbox("txtDesc", 40)));
            fields->addWide(grid);
            addButtons({Add, Edit, Next, Prior, Print, Delete, Cancel});
            addToolbar();
        }
        void saved(Status) override { stored = lines[0].money("AMT"); }
        RowList lines{"ACNO C(20), AMT N(17,2)"};
        a_entrygrid* grid;
        Money stored;
    };
    Entries screen(user.makeClient("ABC"));
    const auto pressButton = [&](const char* name) {
        QTest::mouseClick(window.findChild<QWidget*>(name), Qt::LeftButton);
    };
    in(screen, [&] {
        EXPECT_TRUE(screen.grid->isReadOnly());
        pressButton("cmdTB_Edit");
        EXPECT_FALSE(screen.grid->isReadOnly());
        screen.grid->go(0);
        type("0");
        pressButton("cmdTB_Save");  // refused
        EXPECT_EQ(screen.de_status, EntryScreen::Status::EDIT);
        EXPECT_EQ(at(), "txtAMT");
        answers.expect("EXIT AND LOSE CHANGES?", core::Button::No);
        screen.close();
        type("12");
        pressButton("cmdTB_Save");
        EXPECT_EQ(screen.de_status, EntryScreen::Status::DEFAULT);
        EXPECT_EQ(screen.stored, Money::fromUnits(12));
        EXPECT_TRUE(screen.grid->isReadOnly());

        pressButton("cmdTB_Edit");
        screen.grid->go(0);
        screen.close();  // nothing was typed
        EXPECT_TRUE(screen.isReleased());
    });
}

TEST_F(EntryGrid, OnlyThePersonsChangesCount) {
    JournalEntry entry;
    in(entry, [&] {
        entry.lines[0].set("ACNO", "400-10");
        entry.lines[0].set("DEBIT", Money::fromUnits(5));
        entry.update_totals();
        entry.grdEntries->setFocus();
        type("\t\t");
        press(Qt::Key_Up);
        type("\t\t\t");
        EXPECT_EQ(entry.changes, 0);
        type("10010\t");
        EXPECT_EQ(entry.changes, 1);
    });
}

TEST_F(EntryGrid, AnAmountIsDistributed) {
    Distribution screen;
    in(screen, [&] {
        screen.grdEntry->setFocus();
        type("rent\t");
        EXPECT_EQ(at(), "txtMemo");
        type("\t60\t");
        EXPECT_EQ(at(), "txtACNO");
        EXPECT_EQ(shown(screen.lines, {"ACNO", "DESC", "DEBIT"}),
                  "600-10|Rent for May|60.00|\n|Rent for May|40.00|\n");

        // Its own line goes with the open one, and the whole amount is open again.
        press(Qt::Key_Up);
        press(Qt::Key_Delete, Qt::ControlModifier);
        EXPECT_EQ(shown(screen.lines, {"ACNO", "DEBIT"}), "|100.00|\n");
        EXPECT_EQ(at(), "txtACNO");

        // An empty cell asks for the account; without a choice the cursor stays.
        type("\t");
        EXPECT_EQ(at(), "txtACNO");
        screen.pick = [] { return "600-20"; };
        type("\t");
        EXPECT_EQ(at(), "txtMemo");
        EXPECT_EQ(screen.lines[0].text("ACNA"), "Wages and Salaries");
        type("\t\t");
        EXPECT_EQ(at(), "cmdSave");
        EXPECT_EQ(screen.lines.size(), 1u);
    });
}

TEST_F(EntryGrid, AScreenOpenedFromACellComesBackToIt) {
    Distribution screen;
    int opened = 0;
    screen.pick = [&] {
        a_form accounts("LOOKUP", "Accounts Lookup");
        (new QVBoxLayout(&accounts))->addWidget(new a_textbox("txtSearch"));
        QTimer::singleShot(0, &accounts, [&] {
            EXPECT_EQ(at(), "txtSearch");
            accounts.release();
        });
        accounts.run();
        return QString(++opened % 2 ? "" : "600-20");
    };
    in(screen, [&] {
        screen.grdEntry->setFocus();
        for (const auto& [asks, isKey] : {std::pair("\t", false), {"", true}}) {
            SCOPED_TRACE(isKey ? "F4" : "an empty cell");
            for (const char* then : {"txtACNO", "txtMemo"}) {
                isKey ? press(Qt::Key_F4) : type(asks);
                EXPECT_EQ(at(), then);
            }
            EXPECT_EQ(screen.lines[0].text("ACNO"), "600-20");
            screen.lines[0].set("ACNO", "");
            screen.grdEntry->go(0);
        }
        type("rent");  // a box that was not left keeps what was typed
        a_form other("OTHER", "Calculator");
        QTimer::singleShot(0, &other, [&] { other.release(); });
        other.run();
        EXPECT_EQ(at(), "txtACNO");
        EXPECT_EQ(screen.txtACNO->text(), "RENT");
        type("\t");
        EXPECT_EQ(screen.lines[0].text("ACNO"), "600-10");
    });
}

TEST_F(EntryGrid, ButtonsStandInEveryRow) {
    Distribution screen;
    in(screen, [&] {
        screen.grdEntry->setFocus();
        type("sales\t\t30\trent\t\t30\t");
        ASSERT_EQ(screen.lines.size(), 3u);
        screen.pick = [] { return "600-20"; };
        click(*screen.grdEntry, 1, 5);
        EXPECT_EQ(shown(screen.lines, {"ACNO"}), "400-10|\n600-20|\n|\n");
        EXPECT_EQ(at(), "txtMemo");
        click(*screen.grdEntry, 0, 1);
        EXPECT_EQ(shown(screen.lines, {"ACNO", "DEBIT"}), "600-20|30.00|\n|70.00|\n");
        click(*screen.grdEntry, 1, 2);  // a name: the cursor comes to this row
        EXPECT_EQ(screen.lines.current(), 1u);
        EXPECT_EQ(at(), "txtACNO");

        screen.lines.clear();
        screen.grdEntry->refresh();
        QTest::mouseDClick(screen.grdEntry->viewport(), Qt::LeftButton);
        EXPECT_EQ(screen.lines.size(), 1u);
        EXPECT_EQ(at(), "txtACNO");
    });
}

// What the click has opened is closed by a key, and only then does the mouse button come up.
TEST_F(EntryGrid, AClickThatIsHeldWhileSomethingIsAskedCountsOnce) {
    a_form screen("Marks", "");
    RowList rows{"ACNO C(20), SEL_AC L"};
    rows.add("400-10", false);
    auto* lines = new QVBoxLayout(&screen);
    auto* box = new a_textbox("txtCode", 10);
    auto* grid = new a_entrygrid("grdAccounts", rows, {{"ACNO", "Account"}, {"SEL_AC", "Mark"}});
    grid->tick("SEL_AC");
    lines->addWidget(box);
    lines->addWidget(grid);
    box->valid = [this](LeftBy) {
        a_form question("QUESTION", "");
        in(question, [] {});
        return true;
    };
    in(screen, [&] {
        box->setFocus();
        type("A");
        const QPoint tick = grid->visualRect(grid->model()->index(0, 1)).center();
        const QPoint place = mouse::inWindow(*grid->viewport(), tick);
        for (const bool isTicked : {true, false}) {
            QTest::mousePress(window.windowHandle(), Qt::LeftButton, {}, place);
            QCoreApplication::processEvents();
            QTest::mouseRelease(window.windowHandle(), Qt::LeftButton, {}, place);
            EXPECT_EQ(rows[0].flag("SEL_AC"), isTicked);
        }
    });
}

// Accounts are marked to be given something: one by one, or with Shift as far as the last click.
TEST_F(EntryGrid, RowsAreTicked) {
    struct Marks : a_form {
        Marks() : a_form("Marks", "Account Types") {
            for (const auto& [number, name] : chart)
                rows.add(number, name, false);
            grdAccounts = new a_entrygrid("grdAccounts", rows,
                                          {{"ACNO", "Account Number"},
                                           {"ACNA", "Account Name"},
                                           {"SEL_AC", "Mark to Assign"}});
            grdAccounts->tick("SEL_AC");
            grdAccounts->colours = [this](int row) {
                const bool isMarked = rows[std::size_t(row)].flag("SEL_AC");
                return a_grid::Colours{isMarked ? QColor(255, 255, 166) : QColor(Qt::white)};
            };
            connect(grdAccounts, &a_grid::cellClicked, this,
                    [this](int row, int, Qt::KeyboardModifiers keys) {
                        if (!(keys & Qt::ShiftModifier)) return void(last_click = row);
                        for (int i = std::min(row, last_click); i <= std::max(row, last_click); ++i)
                            rows[std::size_t(i)].set("SEL_AC",
                                                     rows[std::size_t(last_click)].flag("SEL_AC"));
                        grdAccounts->refresh();
                    });
            connect(grdAccounts, &a_grid::rowChosen, grdAccounts, &a_entrygrid::toggle);
            (new QVBoxLayout(this))->addWidget(grdAccounts);
        }
        std::string marked() {
            std::string all;
            for (const RowList::Row& row : rows)
                all += row.flag("SEL_AC") ? 'x' : '-';
            return all;
        }
        RowList rows{"ACNO C(20), ACNA C(40), SEL_AC L"};
        a_entrygrid* grdAccounts;
        int last_click = 0;
    };
    Marks screen;
    in(screen, [&] {
        a_entrygrid& grid = *screen.grdAccounts;
        click(grid, 1, 2);
        EXPECT_EQ(screen.marked(), "-x--");
        click(grid, 3, 2, Qt::ShiftModifier);
        EXPECT_EQ(screen.marked(), "-xxx");
        click(grid, 2, 2);
        click(grid, 0, 0, Qt::ShiftModifier);  // a name marks nothing by itself
        EXPECT_EQ(screen.marked(), "---x");
        press(Qt::Key_Space);
        EXPECT_EQ(screen.marked(), "x--x");
        const QRect name = grid.visualRect(grid.model()->index(1, 1));
        click(grid, 1, 1);
        QTest::mouseDClick(grid.viewport(), Qt::LeftButton, {}, name.center());
        EXPECT_EQ(screen.marked(), "xx-x");
    });
    expectRoomForAll([] {
        auto marks = std::make_unique<Marks>();
        marks->grdAccounts->toggle(1);
        return marks;
    });
}

// The references of all accounts are typed in one pass.
TEST_F(EntryGrid, TwentyThousandAccounts) {
    const int count = 20000;
    struct References : a_form {
        References() : a_form("References", "Quick Entry") {
            for (int i = 0; i < count; ++i)
                rows.add(QString::number(i).rightJustified(5, '0'));
            grid = new a_entrygrid(
                "grdAccounts", rows,
                {{"ACNO", "Account No."}, {"WPREF1", "W/P Ref"}, {"WPREF2", "W/P Ref"}});
            grid->enter("WPREF1", new a_textbox("txtWPREF1", 10));
            grid->enter("WPREF2", new a_textbox("txtWPREF2", 10));
            (new QVBoxLayout(this))->addWidget(grid);
        }
        RowList rows{"ACNO C(20), WPREF1 C(10), WPREF2 C(10)"};
        a_entrygrid* grid;
    };

    QElapsedTimer clock;
    const auto lap = [&](const char* step) {
        QCoreApplication::processEvents();
        const qint64 time = clock.restart();
        RecordProperty(step, int(time));
        EXPECT_LT(time, 1000) << step;
    };
    clock.start();
    References screen;
    in(screen, [&] {
        lap("open");
        EXPECT_EQ(at(), "txtWPREF1");
        for (int i = 0; i < 20; ++i)
            type("A" + QString::number(i) + "\nB\n");
        lap("40 references");
        EXPECT_EQ(screen.grid->currentRow(), 20);
        screen.grid->go(count - 1);
        type("Z");
        for (int i = 0; i < 20; ++i)
            press(Qt::Key_PageUp);
        lap("scroll");
    });
    EXPECT_EQ(screen.rows[count - 1].text("WPREF1"), "Z");
}

TEST_F(EntryGrid, EnterMayStayInTheColumn) {
    struct Balances : a_form {
        Balances() : a_form("Balances", "Beginning Balances") {
            for (const auto& [number, name] : chart)
                rows.add(number, Money::fromUnits(7), Money());
            grid = new a_entrygrid("grdCOA", rows, {{"ACNO", ""}, {"D_AMT", ""}, {"C_AMT", ""}});
            for (const char* column : {"D_AMT", "C_AMT"}) {
                auto* box = new a_numberbox(column);
                auto& cell = grid->enter(column, box);
                cell.enterGoesDown = true;
                cell.valid = [this, box](LeftBy) {
                    if (box->money() >= Money()) return true;
                    asking().tell("AMOUNT ENTERED LESS THAN 0!", "");
                    box->setEntry(grid->before());
                    return false;
                };
            }
            (new QVBoxLayout(this))->addWidget(grid);
        }
        RowList rows{"ACNO C(20), D_AMT N(17,2), C_AMT N(17,2)"};
        a_entrygrid* grid;
    };
    Balances screen;
    in(screen, [&] {
        EXPECT_EQ(at(), "D_AMT");
        answers.expect("AMOUNT ENTERED LESS THAN 0!");
        type("-5\n");
        EXPECT_EQ(screen.grid->currentRow(), 0);
        type("\n8\n\t9\n");
        EXPECT_EQ(at(), "C_AMT");
        EXPECT_EQ(shown(screen.rows, {"D_AMT", "C_AMT"}),
                  "7.00|0.00|\n8.00|0.00|\n7.00|9.00|\n7.00|0.00|\n");
        type("5\n6\n");  // what is typed behind the last cell is not for that
        EXPECT_EQ(screen.rows[3].money("C_AMT"), Money::fromUnits(5));
        type("\t");
        EXPECT_EQ(at(), "C_AMT");
    });
}

TEST_F(EntryGrid, FortyLinesOfAnEntry) {
    JournalEntry entry;
    in(entry, [&] {
        entry.grdEntries->setFocus();
        QElapsedTimer clock;
        clock.start();
        for (int i = 0; i < 39; ++i)
            type("60010\n12.34\n");
        type("10010\n\n\n");
        QCoreApplication::processEvents();
        RecordProperty("ms", int(clock.elapsed()));
        EXPECT_LT(clock.elapsed(), 2000);
        EXPECT_EQ(entry.lines.size(), 41u);
        EXPECT_EQ(entry.txtCredits->text(), "481.26");
    });
}

TEST_F(EntryGrid, HasRoomInEverySize) {
    expectRoomForAll([] {
        auto entry = std::make_unique<JournalEntry>();
        entry->lines.clear();
        for (const auto& [number, name] : chart)
            entry->lines.add(number, name, Money::fromCents(123456789), Money());
        entry->lines.setCurrent(1);
        entry->update_totals();
        QTimer::singleShot(0, entry.get(), [grid = entry->grdEntries] { grid->go(1, "DEBIT"); });
        return entry;
    });
    expectRoomForAll([] {
        auto screen = std::make_unique<Distribution>();
        screen->lines.clear();
        for (const auto& [number, name] : chart)
            screen->lines.add(number, name, "Rent for May", Money::fromCents(123456789));
        screen->grdEntry->refresh();
        QTimer::singleShot(0, screen.get(), [grid = screen->grdEntry] { grid->go(2); });
        return screen;
    });
}

}  // namespace classes
