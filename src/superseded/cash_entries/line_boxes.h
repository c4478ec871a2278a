// The boxes in which one line of a receipt or a disbursement is typed: account, memo, debit and credit.
// They see to it that the account is one of the chart's and not the bank's, and that the amount stands on
// one side.
#pragma once

#include "classes/controls.h"
#include "core/ledger/entry.h"

namespace superseded {

class LineBoxes : public classes::a_container {
    Q_OBJECT

   public:
    // What they need of others.
    struct Around {
        std::function<QString()> cash_account;
        std::function<void()> complete;  // an amount was left, with an account beside it
        std::function<void()> lookUp, addAccount;
    };
    LineBoxes(const tables::Table& COA, core::EntryKind kind, Around around);

    core::EntryLine line() const;
    void setLine(const core::EntryLine& line);
    void setAccount(const QString& ACNO);  // with its name
    void setAmount(tables::Money AMT);     // debits are positive
    bool hasAccount() const;

    // Both have said why when they answer false, and the cursor is in the account's box then.
    bool isAccountTaken();  // what was typed: a number, or the beginning of a name
    bool isAccountSound();  // as it stands there: a whole number
    // One that was picked or added; the cursor goes on to the memo. Empty: none was.
    void takePicked(const QString& ACNO);

    classes::a_textbox *const txtACNO, *const txtMemo;

   signals:
    void entered();  // the cursor has come into one of the boxes

   private:
    void placeControls();
    void amountLeft(classes::a_numberbox& box, classes::LeftBy by);
    bool isBanks(const QString& ACNO);  // says so

    const tables::Table COA;
    const core::EntryKind kind_;
    const Around around_;
    classes::a_textbox* const txtACName;
    classes::a_numberbox *const txtDebit, *const txtCredit;
};

}  // namespace superseded
