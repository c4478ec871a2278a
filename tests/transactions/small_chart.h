// A selected client with a few accounts and the journal 01, in front of an empty desk.
#pragma once

#include <QTest>

#include "classes/lists/a_grid.h"
#include "core/accounts.h"
#include "support/files.h"
#include "support/money.h"
#include "support/reports.h"

namespace transactions {

struct SmallChart : WithReports {
    SmallChart() {
        setProfile("NO_BOOKS", 3);
        setProfile("BT3", "OT");
        addAccount("1000", "Cash in Bank", "500.00");
        addAccount("1200", "Accounts Receivable");
        addAccount("1250", "allowance for Bad Debts");
        addAccount("2000", "Accounts Payable", "-500.00");
        addAccount("4000", "Sales");
        addAccount("6000", "Rent Expense");
        addAccount("6100", "Wages");
    }

    template <class T>
    void setProfile(const char* field, const T& value) {
        setField(stem, core::Member::COPRO, 1, field, value);
        core::loadProfileOf(stem);
    }
    tables::Table chart() const { return core::openMember(stem, core::Member::COA); }
    void addAccount(const char* ACNO, const char* ACNA, const char* begins = "0.00") {
        const tables::Table COA = chart();
        tables::Record account = core::newAccount(COA);
        account.set(COA.field("ACNO"), ACNO);
        account.set(COA.field("ACNA"), ACNA);
        for (const char* balance : {"BB1", "EB1", "BB2", "EB2", "BB3", "EB3"})
            account.set(COA.field(balance), money(begins));
        core::appendAccount(COA, account);
    }
    // In the dialog that opens next.
    void thenAdd(const char* ACNO, const char* ACNA) {
        then([=, this](classes::a_form&) {
            type("txtACNO", ACNO), type("txtACName", ACNA);
            answers.expect("ADD ACCOUNT?", core::Button::Yes);
            press("cmdOK");
        });
    }

    void alt(char letter) { key(Qt::Key(letter), Qt::AltModifier); }
    QString at() const { return window.focusWidget() ? window.focusWidget()->objectName() : ""; }
    // Below the last row where the grid has none.
    void doubleClick(const char* name, int row) {
        const auto& grid = *control<classes::a_grid>(name);
        const QRect cell = grid.visualRect(grid.model()->index(row, 0));
        const QPoint place = cell.isValid() ? cell.center() : grid.viewport()->rect().center();
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, place);
        QTest::mouseDClick(grid.viewport(), Qt::LeftButton, {}, place);
    }
    // What a grid shows: "|" between cells, a line for each row, ">" before the current one.
    std::string rowsOf(const char* name) {
        const auto& grid = *control<classes::a_grid>(name);
        QString all;
        for (int row = 0; row < grid.model()->rowCount(); ++row) {
            QStringList cells;
            for (int column = 0; column < grid.model()->columnCount(); ++column)
                cells << grid.model()->index(row, column).data().toString();
            all += (row == grid.currentRow() ? ">" : "") + cells.join('|') + '\n';
        }
        return all.toStdString();
    }

    const Quickly quickly;
    const QString stem = selectNewClient();
};

}  // namespace transactions
