// The screen on which the entries of one journal at a time are looked at, added, edited and deleted.
#pragma once

#include "core/ledger/archived_entries.h"
#include "transactions/journal_grid.h"
#include "transactions/ledger_screen.h"

namespace transactions {

class TRANSACTIONS_JOURNAL_ENTRIES : public LedgerScreen {
    Q_OBJECT

   public:
    // How the Visual Trial Balance opens it; the menu gives nothing.
    struct Start {
        QString mode = {};     // "ADD" or "EDIT"
        QString refacno = {};  // the account of the first line, or the entry's reference
        QString JCODE = {};
        QString HTNO = {};  // which one, where several entries have that reference
        int book = 1;       // the one that was on show there
    };
    TRANSACTIONS_JOURNAL_ENTRIES(const QString& stem, Start start);

    QString lcCallForm;  // accounts::COA_GRID, when it leads back there

   private:
    void addDetails();
    void addOwnButtons();

    void shown() override;
    void editRequested();
    void refreshed() override;
    void refresh_header(const core::Entry& entry);
    void switchDetails();

    void setDefaults(tables::Record& header) override;
    void begun() override;
    void askAboutAllBooks();
    // What an archived entry replaces, as it stands on the screen.
    core::ArchivedEntry pattern() const;
    bool mayReplacePattern() const;  // asks where lines would be lost with what was typed
    void selectFromArchive();
    core::Entry typedEntry() const override;
    JournalGrid::Balances balancesWith(const core::EntryLine& line) const;

    void goToLine(core::Objection::At at) override;
    bool verify_data() override;
    void saved(Status was) override;
    void print() override;

    Start start_;
    const bool archivefound;
    core::ArchivedEntry filledIn_;         // by the program, and not changed by hand
    tables::RecordNumber justEdited_ = 0;  // its lines stay as they were typed

    classes::a_combobox* cboJRL;
    classes::a_textbox* txtDesc;
    classes::a_checkbox* chkStatus;
    classes::a_editbox* edtNotes;
    classes::a_commandbutton *cmdArchive, *cmdGridView;
    JournalGrid* grid_;
};

}  // namespace transactions
