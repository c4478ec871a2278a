// The cash flows of a year by the indirect method: from net income, by the change of every other line of
// the balance sheet, to the change in cash.
#pragma once

#include <QHash>
#include <QStringList>

#include "core/ledger/closing_shares.h"
#include "statements/financial/statement_rows.h"

namespace statements {

// "Non-Cash Item", "Operating", "Investing" and "Financing".
const QStringList& cashFlowTypes();

struct CashFlowItem {
    QString TYPE = cashFlowTypes().front();
    QString DESC = {};
    Money SOURCES = {}, USES = {};  // neither is negative
};

// The groups that have a cash account, by GCODE, each with the first one; none when the rows are not grouped.
// A group's total stands on one account, so all of its accounts in that section of the balance sheet count as cash.
QHash<QString, const Row*> cashGroups(const StatementRows& rows);

// What each closing account got of last year's result, by its core::accountKey. That result is what the balance
// sheet of last year leaves over, so `accounts` are all of the client's, also for the flows of one department.
using ClosedResults = QHash<QString, Money>;
ClosedResults closedResults(const RowList& accounts, const core::ClosingShares& closing);

class CashFlows {
   public:
    explicit CashFlows(bool llRound);  // none at all
    // Last year's result is no cash; whatever else moved on the closing accounts is. A group has an item in each
    // section that its accounts have. What the items lack of the change in cash is a "Rounding Difference" as far as
    // rounding has made it, and else an "Unexplained Difference": the client is out of balance, or one department has
    // paid for another.
    CashFlows(const StatementRows& rows, const ClosedResults& results);

    bool llRound;
    Money netIncome;  // a profit is positive
    Money lnChgInCash, lnCashBOY;

    // TYPE, ACNO, DESC, SOURCES, USES and SORTCODE, by which alone they are placed.
    const RowList& items() const { return items_; }
    CashFlowItem item(std::size_t row) const;
    // Both answer where the item stands afterwards.
    std::size_t add(const CashFlowItem& item);
    std::size_t change(std::size_t row, const CashFlowItem& item);

    Money sources() const { return items_.sum("SOURCES"); }
    Money uses() const { return items_.sum("USES"); }
    Money changeByItems() const { return netIncome + sources() - uses(); }

    bool operator==(const CashFlows& other) const;

   private:
    void append(char SORTCODE, const QString& ACNO, const QString& DESC, Money flow);
    void sort() { items_.sort("SORTCODE, NUMBER"); }

    RowList items_;
};

// What a person has changed lives as long as the screen of the financial statements: what was seen in the preview is
// then printed, or written into a file.
struct EditedCashFlows {
    QString ofWhat;  // book, year and department
    CashFlows proposed, edited = proposed;

    bool isEdited() const { return edited != proposed; }
};

}  // namespace statements
