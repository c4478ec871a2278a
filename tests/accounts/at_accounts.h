// The account screen, with a client whose accounts the test makes or with the sample client.
#pragma once

#include "accounts/behind_account.h"
#include "accounts/file_account_add_edit.h"
#include "core/configuration/configuration.h"
#include "core/ledger/ledger.h"
#include "support/files.h"
#include "support/money.h"
#include "support/reports.h"
#include "tables/cursor.h"

namespace accounts {

inline void selectSample() {
    core::MAKE_CFG();  // which brings him along
    selectClient(core::settings().gcDataDir + "ABC");
}

struct AtAccounts : WithReports {
    static const QString& stem() { return core::selectedClient().gcFileSelected; }
    static tables::Table chart() { return core::openMember(stem(), core::Member::COA); }

    using Values = std::map<QByteArray, tables::Value>;
    static void addAccount(const QString& ACNO, const QString& ACNA, const Values& values = {}) {
        const tables::Table COA = chart();
        tables::Record account = core::newAccount(COA);
        account.set(COA.field("ACNO"), ACNO);
        account.set(COA.field("ACNA"), ACNA);
        for (const auto& [field, value] : values)
            account.set(COA.field(field), value);
        core::appendAccount(COA, account);
    }
    static QString stored(const QString& ACNO, const char* field) {
        const std::optional<tables::Record> account = core::findAccount(chart(), ACNO);
        return account ? textOf(*account, field).trimmed() : "(no account)";
    }
    template <class T>
    static void store(const QString& ACNO, const char* field, const T& value) {
        setField(stem(), core::Member::COA, core::findAccount(chart(), ACNO)->number(), field,
                 value);
    }
    // A journal entry of the sample client's; "000" leaves it unposted.
    static void post(const char* REFNO, const char* POST2BOOK, const char* debited,
                     const char* credited, const char* amount) {
        core::Entry entry;
        entry.JCODE = "01";
        entry.REFNO = REFNO;
        entry.DATE = QDate(2024, 12, 31);
        entry.POST2BOOK = POST2BOOK;
        entry.STATUS = entry.POST2BOOK != "000";
        entry.lines = {{debited, money(amount)}, {credited, -money(amount)}};
        EXPECT_FALSE(core::Ledger(stem()).add(entry));
    }

    void onScreen(const std::function<void()>& steps, const QString& lcDefaultAccount = {}) {
        FILE_ACCOUNT_ADD_EDIT opened(lcDefaultAccount);
        screen = &opened;
        in(opened, steps);
    }
    void alt(char letter) { key(Qt::Key(letter), Qt::AltModifier); }
    void goTo(const char* ACNO) {
        auto* list = control<classes::a_grid>("lstAccounts");
        for (int row = 0; row < list->model()->rowCount() && current() != ACNO; ++row)
            list->goToRow(row);
        ASSERT_EQ(current(), ACNO);
    }
    QString current() { return text("txtACNO"); }
    QString cursorIn() { return window.focusWidget()->objectName(); }
    // The rows of a list or a grid, their cells divided by bars.
    QStringList rows(const char* name) {
        const QAbstractItemModel& model = *control<QAbstractItemView>(name)->model();
        QStringList rows;
        for (int row = 0; row < model.rowCount(); ++row) {
            QStringList cells;
            for (int column = 0; column < model.columnCount(); ++column)
                cells += model.index(row, column).data().toString();
            rows += cells.join('|');
        }
        return rows;
    }

    const Quickly quickly;
    FILE_ACCOUNT_ADD_EDIT* screen = nullptr;
};

}  // namespace accounts
