// What a screen for the receipts or the disbursements of one journal at a time is made of, apart from the
// way in which their lines are typed: the list, an entry's own fields, its bank and the bank's balances.
#pragma once

#include "tables/row_list.h"
#include "transactions/cash/cash_texts.h"
#include "transactions/cash/payee_box.h"
#include "transactions/ledger_screen.h"

namespace transactions {

class CashJournalScreen : public LedgerScreen {
    Q_OBJECT

   protected:
    // Without a journal that has a bank account it offers to assign one, and is released.
    CashJournalScreen(const QString& stem, core::EntryKind kind, const CashTexts& texts);

    // The fields and balances over the lines. It makes lblCashAccount, too, which is still to be placed.
    classes::Fields* makeHeader(const QString& amountCaption);
    void addOwnButtons();

    virtual void showLines(const core::Entry& entry) = 0;  // of another entry, or in another state
    virtual void amountLeft() = 0;
    virtual void memoLeft(bool isConfirmed) = 0;  // with Tab or Enter
    virtual void takePriorPayment() = 0;

    virtual void takeBank() = 0;  // the lines go through another cash_account

    // Has the ledger nothing against what is typed? A new entry follows its journal, which may have got
    // another bank meanwhile.
    bool isSound(core::Ledger::TypedAs typedAs);
    void show_cash_balance();
    core::Entry typedHeader() const;                         // with the lines that it began with
    std::optional<tables::RowList::Row> pickPriorPayment();  // of the payee that is typed
    void takePriorMemo(const QString& DESC);                 // a memo that was typed stays

    void shown() override;
    void begun() override;

    const CashTexts texts_;
    QString cash_account;  // of the entry that is shown
    QString memoOfLines_;  // the entry's memo, as its lines were given it

    PayeeBox* txtPayee = nullptr;
    classes::a_numberbox* txtAmt = nullptr;
    classes::a_textbox* txtDesc = nullptr;
    QLabel* lblCashAccount = nullptr;
    classes::a_commandbutton* cmdSaveAndNew = nullptr;

   private:
    classes::a_combobox* journalsWithBank() const;
    void offerJournals();
    void addHeaderFields(classes::Fields& fields, const QString& amountCaption);
    void addBalances(classes::Fields& fields);

    void doubleClicked() override { press(Edit); }
    void refreshed() override;
    void showEntry(const core::Entry& entry);
    void get_cash_account(const core::Entry& entry);  // takes it over and shows it
    void followJournal();

    bool mayAdd() override;
    void setDefaults(tables::Record& header) override;
    bool isReferenceKept();
    bool verify_key() override;
    core::Ledger::Reference reference() const override;
    void saved(Status was) override;
    bool confirmDelete() override;

    QString duplicateKept_;                 // a reference that the person has agreed to use again
    std::optional<core::Entry> lastAdded_;  // the next one follows its reference and date
    core::Numbered<classes::a_numberbox*, 3> txtCashBalance;
    classes::a_commandbutton* cmdPriorPmts = nullptr;
};

}  // namespace transactions
