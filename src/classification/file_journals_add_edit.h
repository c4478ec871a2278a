// The journals of a client. Each cash journal names the bank account to which its transactions go; when
// it gets another one, those that were entered before may follow.
#pragma once

#include "classes/entry_screen.h"
#include "core/ledger/ledger.h"

namespace classification {

class FILE_JOURNALS_ADD_EDIT : public classes::EntryScreen {
    Q_OBJECT

   public:
    explicit FILE_JOURNALS_ADD_EDIT(const QString& stem);

   private:
    void refreshed() override;
    void doubleClicked() override { press(Edit); }
    bool mayAdd() override;
    void setDefaults(tables::Record& journal) override;
    void begun() override;
    bool verify_data() override;
    tables::RecordNumber writeRecord() override;
    tables::Written write(tables::Record& journal, core::Against against) override;
    void saved(Status was) override;
    bool mayDelete() override;
    bool mayStillDelete() override;
    void print() override;
    bool eventFilter(QObject* txtDesc, QEvent* event) override;

    void leadFrom(QWidget* first, QWidget* second);
    QWidget* makeCashAccount();
    void keepPassedAccount();
    void show_assoc_acno();
    void update_assoc_acno();
    void aca_on_off();
    bool isAccount();
    void pickAccount();
    void update_transactions();
    QString whereUsed() const;  // empty: the journal has no entries

    const QString stem_;
    core::Ledger ledger_;
    QString prior_cash_acct;  // when the edit began
    QString passedACNO_;      // hidden since Journal Entries was chosen

    classes::a_textbox* txtJCode;
    classes::a_textbox* txtDesc;
    classes::a_combobox* cboTransType;
    QGroupBox* cntCashAccount;
    classes::a_textbox* txtACNO;
    classes::a_textbox* txtACNA;
    classes::a_label* lblEffect;
};

}  // namespace classification
