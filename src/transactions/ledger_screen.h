// What the screens of journal entries, receipts and disbursements have in common: a list with the entries
// of one journal, and the ledger, which alone writes them. Nothing is written before Save; what the
// ledger objects to is shown, and everything typed stays.
#pragma once

#include "classes/controls/book_boxes.h"
#include "classes/entry_screen.h"
#include "core/ledger/ledger.h"

namespace transactions {

class LedgerScreen : public classes::EntryScreen {
    Q_OBJECT

   protected:
    LedgerScreen(const char* name, const QString& caption, const QString& stem,
                 core::EntryKind kind, std::vector<classes::RecordList::Column> columns);

    // The list's page, with the entries of the journal that is chosen in `journals`.
    void addJournalList(classes::a_combobox* journals, int sortable);
    classes::Buttons* addRecordButtons();
    // Captions of one width, so that what follows them begins below each other.
    static void lineUp(std::initializer_list<QLabel*> captions);

    QString listedJournal() const { return cboListJRL->currentData().toString(); }
    virtual void switchList();  // what needs an entry is off in a journal without any
    void readCurrent();

    virtual core::Entry typedEntry() const = 0;
    virtual void goToLine(core::Objection::At at) = 0;  // in which that is to be mended
    // Of an entry that is added.
    virtual core::Ledger::Reference reference() const {
        return core::Ledger::Reference::MayBeShared;
    }
    // False: has shown them in their order, and put the cursor where the first one points.
    bool isAccepted(const std::vector<core::Objection>& objections);
    bool isAccepted(const std::optional<core::Objection>& objection);

    void tellIfInNoBook() const;  // the entry that has just been saved

    void shown() override;
    bool mayEdit() override;
    tables::RecordNumber writeRecord() override;
    void saved(Status was) override;
    bool mayDelete() override;
    bool erase() override;
    void erased() override;
    QString one() const override { return core::nameOf(kind_); }
    bool isTyped() const override;
    void keyPressEvent(QKeyEvent* event) override;

    const QString stem_;
    const core::EntryKind kind_;
    core::Ledger ledger_;
    std::optional<core::StoredEntry> stored_;  // the one that is shown, as it was read
    core::Entry before_;                       // what an add or an edit began with

    classes::a_combobox* cboListJRL = nullptr;
    classes::a_textbox* txtRefNo = nullptr;
    classes::a_cntdatepicker* cntDate = nullptr;
    classes::BookBoxes* books_ = nullptr;

   private:
    void filterList();
    void enterList() override;
};

}  // namespace transactions
