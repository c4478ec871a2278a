// The screen on which the receipts or the disbursements of one journal at a time are looked at, added,
// edited and deleted: TRANSACTIONS_CASH_RECEIPTS and TRANSACTIONS_CASH_DISBURSEMENTS, which differ in a
// sign and in their texts.
#pragma once

#include "transactions/cash/cash_texts.h"
#include "transactions/cash/distribution_grid.h"
#include "transactions/cash/payee_box.h"
#include "transactions/ledger_screen.h"

namespace transactions {

class CashScreen : public LedgerScreen {
    Q_OBJECT

   public:
    // Without a journal that has a bank account it offers to assign one, and doesn't open.
    CashScreen(const QString& stem, core::EntryKind kind);

   private:
    classes::a_combobox* journalsWithBank() const;
    void offerJournals();
    void addDetails();
    void addHeaderFields(classes::Fields& fields);
    void addBalances(classes::Fields& fields);
    void addOwnButtons();

    void shown() override;
    bool is_data() override;
    void doubleClicked() override { press('E'); }
    void refreshed() override;
    void showEntry(const core::Entry& entry);
    void get_cash_account(const core::Entry& entry);
    void show_cash_balance();

    void setDefaults(tables::Record& header) override;
    void begun() override;
    bool isReferenceKept();
    void amountLeft();
    void memoLeft();
    void takePriorPayment();
    core::Entry typedEntry() const override;

    bool verify_data() override;
    void goToLine(core::Objection::At at) override;
    void saved(Status was) override;
    bool confirmDelete() override;
    void print() override;

    const CashTexts& texts_;
    std::optional<core::Entry> lastAdded_;  // the next one follows its reference and date
    QString memoSeen_;                      // no account is guessed from it again

    PayeeBox* txtPayee = nullptr;
    classes::a_numberbox* txtAmt = nullptr;
    classes::a_textbox* txtDesc = nullptr;
    core::Numbered<classes::a_numberbox*, 3> txtCashBalance;
    QLabel* lblCashAccount = nullptr;
    classes::a_commandbutton *cmdPriorPmts = nullptr, *cmdSaveAndNew = nullptr;
    DistributionGrid* grid_ = nullptr;
};

}  // namespace transactions
