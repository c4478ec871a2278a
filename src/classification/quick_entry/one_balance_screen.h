// What the two older screens for balances have in common: the year, the net income of the chosen column,
// and storing one account's balance at once.
#pragma once

#include "classification/quick_entry/one_account_screen.h"
#include "core/ledger/balances.h"

namespace classification {

class OneBalanceScreen : public OneAccountScreen {
    Q_OBJECT

   protected:
    explicit OneBalanceScreen(const char* name);

    QWidget* makeNetIncome(const QString& title);
    static classes::a_numberbox* makeShownAmount(const char* name);
    static inline const QString LongestPrompt = QString(25, 'n');  // of a prior year
    // Adds a line whose caption changes with the year, and answers that.
    QLabel* addLine(const QString& longestCaption, std::initializer_list<QWidget*> boxes);

    int year() const { return cboYear->currentIndex(); }  // 0: this one's beginning
    QString yearPrompt() const { return cboYear->currentText().trimmed(); }
    tables::Money balance(int year) const;  // of the account, as it was read

    // False: it is not stored, which was told. If a colleague was first, his balance is shown.
    bool store(tables::Money typed);
    void goOnAfterStoring();

    core::Balances balances;

   private:
    void recount() override;
    void showNetIncome();
    const tables::Field& column(int year) const;

    core::NetIncome income_;
    classes::a_period* const cboYear;
    classes::a_numberbox *const txtBSNI, *const txtISNI, *const txtTB;
};

}  // namespace classification
