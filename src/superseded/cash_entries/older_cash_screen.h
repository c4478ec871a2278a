// The older screens for receipts and disbursements: transactions_cash_receipts_v3 and
// transactions_cash_disbursements_v3. An entry's lines are typed as debits and credits, and it is saved
// when they are equal. As on the current screens, nothing is written before Save.
#pragma once

#include "superseded/cash_entries/line_editor.h"
#include "transactions/cash/cash_journal_screen.h"

namespace superseded {

class OlderCashScreen : public transactions::CashJournalScreen {
    Q_OBJECT

   public:
    OlderCashScreen(const QString& stem, core::EntryKind kind);

   private:
    bool isReceipts() const { return kind_ == core::EntryKind::Receipt; }
    void addDetails();
    QWidgetList headerBoxes() const;
    void tab_stops_header(bool areOn);

    void shown() override;
    void switchList() override;
    void showLines(const core::Entry& entry) override;

    void amountLeft() override;
    void memoLeft(bool isConfirmed) override;
    void takePriorPayment() override;
    void takeBank() override { editor_->takeBank(cash_account); }
    void lookUpAccount();
    void addAccount();
    core::Entry typedEntry() const override;
    bool isTyped() const override;

    bool verify_data() override;
    void goToLine(core::Objection::At at) override;
    void print() override;

    LineEditor* editor_ = nullptr;
};

}  // namespace superseded
