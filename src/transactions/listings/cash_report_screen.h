// What the listings of receipts and disbursements and the payee listing have in common: the journal of
// the calling screen or all of its kind, and one payee or all.
#pragma once

#include "printing/report_screen.h"
#include "transactions/cash/cash_texts.h"
#include "transactions/listings/cash_rows.h"

namespace transactions {

class CashReportScreen : public printing::ReportScreen {
    Q_OBJECT

   protected:
    CashReportScreen(const char* name, const QString& caption, const QString& suffix, CashRows rows,
                     const CashTexts& texts);

    void addJournal(const QString& allJournals);  // and the note over the criteria
    void addPayee();
    static classes::a_combobox* listOfRoom(const char* name, int characters);

    void renewChoices();  // once all controls are there
    virtual void offer(const CashRows::Choices&) {}
    std::optional<QString> chosenPayee() const;  // none: all
    // The title goes on with " LISTING FOR JOURNAL" and the journal.
    void beginRun(printing::ReportRun& run, const QString& title) const;

    CashRows rows_;
    const CashTexts& texts_;
    classes::a_checkbox* chkAllJournals = nullptr;
    classes::a_combobox* cboPayee = nullptr;
};

}  // namespace transactions
