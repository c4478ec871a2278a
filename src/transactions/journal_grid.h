// The grid in which the lines of a journal entry are shown and typed, with what belongs to it: the
// totals, the balances of the current line's account, and the button that looks an account up.
#pragma once

#include <QHBoxLayout>

#include "classes/controls.h"
#include "classes/lists/a_entrygrid.h"
#include "core/numbered.h"
#include "transactions/journal_lines.h"

namespace transactions {

class JournalGrid : public classes::a_container {
    Q_OBJECT

   public:
    using Balances = core::Numbered<tables::Money, 3>;
    // What it needs of its screen.
    struct Screen {
        // Of this line's account. Null: none are shown.
        std::function<Balances(const core::EntryLine&)> balancesWith;
        std::size_t fixedLines = 0;  // see JournalLines
    };
    JournalGrid(const tables::Table& COA, Screen screen);

    void addBesideBalances(QWidget* button) { balances_->addWidget(button); }

    void load(const std::vector<core::EntryLine>& lines);
    std::vector<core::EntryLine> lines() const { return lines_.lines(); }
    void setReadOnly(bool readOnly);  // else there is a line to type into
    void update_totals();
    void show_acct_balance() { showBalances(lines_.currentLine()); }
    void goToUnknownAccount();  // of the first line that cannot be saved with it
    void goToAmount();          // of the current line, or where its account is missing, to that
    bool hasAddedAccount() const { return hasAddedAccount_; }  // to the chart

   private:
    JournalLines lines_;  // before the grid that shows them

   public:
    classes::a_entrygrid* const grdEntries;
    classes::a_commandbutton* const cmdLookup;
    QLabel* const lblAcctBalance;

   private:
    void enterAccounts();
    void enterAmounts(JournalLines::Side side, const char* column, const char* name);
    bool isLast(JournalLines::Side side) const;
    void placeControls();
    void placeBalances();
    bool isAccount(classes::LeftBy by);
    bool addMissingAccount();
    void lookUp();
    void showTotals();
    void showBalances(const core::EntryLine& line);

    const tables::Table COA;
    const Screen screen_;
    bool hasAddedAccount_ = false;
    classes::a_textbox* const txtACNO;
    QHBoxLayout* balances_;  // until the screen opens
    classes::a_numberbox *txtDebits, *txtCredits;
    core::Numbered<classes::a_numberbox*, 3> txtAcctBalance;
};

}  // namespace transactions
