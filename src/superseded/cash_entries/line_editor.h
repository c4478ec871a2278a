// The lines of a receipt or a disbursement on the older screens: typed one at a time above a grid that
// only shows them, the bank's among them, with their totals.
#pragma once

#include "classes/a_form_data_entry.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"
#include "superseded/cash_entries/cash_lines.h"
#include "superseded/cash_entries/line_boxes.h"

namespace superseded {

class LineEditor : public classes::a_container {
    Q_OBJECT

   public:
    using Status = classes::a_form_data_entry::Status;
    // What it needs of its screen.
    struct Screen {
        classes::a_numberbox* txtAmt;
        classes::a_textbox* txtDesc;
        std::function<void()> lookUp, addAccount;
    };
    LineEditor(const tables::Table& COA, core::EntryKind kind, Screen screen);

    void showEntry(const core::Entry& entry, std::size_t bankLine, const QString& cash_account,
                   Status status);
    const CashLines& lines() const { return lines_; }

    void update_cash();  // the entry's amount or description was left
    void takeBank(const QString& cash_account);
    // Before a save: what still stands in the boxes becomes a line. False: it can't, and has said why.
    bool writePending();

    LineBoxes* const boxes;

   private:
    void placeControls();
    bool update_ct_cursor();
    void takeLine();
    void deleteLine();
    void putBack();
    void showRows(std::size_t current);
    void switchButtons(bool areOn);

    const core::EntryKind kind_;
    const Screen screen_;
    CashLines lines_;
    Status status_ = Status::DEFAULT;

    classes::ShownRows* const rows_;
    classes::a_grid* const grdEntry;
    classes::a_commandbutton *const cmdEditLine, *const cmdDeleteLine;
    classes::a_numberbox *txtDebits, *txtCredits;
};

}  // namespace superseded
