// One adjusting entry for an account, typed into 32 lines and posted at once. It is the short way beside
// the journal-entry screen: reference and date are taken as they stand. No menu opens it.
#pragma once

#include "classes/a_form.h"
#include "classes/controls/book_boxes.h"
#include "core/ledger/ledger.h"
#include "transactions/journal_grid.h"

namespace transactions {

class FILE_ACCOUNT_ADD_EDIT_GRID_ADJ : public classes::a_form {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJ(const QString& stem, const QString& lcACNO);

    bool llPosted = false;
    bool llNewAccountAdded() const { return grid_->hasAddedAccount(); }

   private:
    QLayout* makeHeader();
    void shown() override { cboJRL->setFocus(); }
    void QueryUnload() override;
    void keyPressEvent(QKeyEvent* event) override;
    bool hasAmounts() const;
    core::Entry typedEntry() const;
    void save();
    bool isAdded(core::Entry& entry);  // false: has said why not

    core::Ledger ledger_;
    core::Entry proposed_;
    classes::a_combobox* const cboJRL;
    classes::a_textbox *const txtRefNo, *const txtDesc;
    classes::a_datebox* txtDate_ = nullptr;
    classes::BookBoxes* const books_;
    JournalGrid* const grid_;
    classes::a_editbox* const edtNotes;
};

}  // namespace transactions
