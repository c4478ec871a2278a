// What several layouts are put together from.
#pragma once

#include "report_writer/layout.h"

namespace layouts {

using namespace report_writer;
using tables::Money;

inline const Column AccountNumber{"ACNO", "Account"};
inline const Column AccountName{.name = "ACNA", .heading = "Account Name", .grows = true};
inline const Column AccountType{"ACTYPE", "Account Type"};
inline const Column PriorYear{"MEMOBAL", "Prior Year\nBalance", Kind::Amount};
inline const Column UnadjustedBalance{"TB", "Unadjusted\nTrial Balance", Kind::Amount};
inline const Column Adjustments{"JE", "Adjustments", Kind::Amount};
inline const Column AdjustedBalance{"ATB", "Adjusted\nTrial Balance", Kind::Amount};
inline const Column WorkPaper{"WPREF", "W/P\nRef."};
inline const Column EntryDate{"DATE", "Date", Kind::Date};
inline const Column Reference{"REFNO", "Reference"};
inline const Column Debit{"DEBIT", "Debit", Kind::Amount};
inline const Column Credit{"CREDIT", "Credit", Kind::Amount};

// What the client calls the year before the one that is printed: lcPriorYear.
QString yearBefore(const Values& values);
// Its balances. On llPriorYr the heading names it, since "prior year" may be understood as that year.
Column balanceBefore(const Values& values);

// A text that is made of the row.
Content textOf(std::function<QString(const Row&)> make);
// The text in a column, with `before` in front.
Content nameIn(const QByteArray& column, const QString& ifBlank, const QString& before = {});
Content accountTitle(const QString& before = {});  // ACNO and ACNA
bool isFirst(const Scope& scope);

// One side of a signed amount, without its sign; nothing when it is on the other. 0 is a debit.
Content debitOf(const QByteArray& column);
Content creditOf(const QByteArray& column);
Content debitsIn(const QByteArray& column, tables::RowList::Condition only = {});
Content creditsIn(const QByteArray& column, tables::RowList::Condition only = {});

// A text over all the layout's columns.
Line across(const Layout& layout, Style style, Content content, When when = {});
// The sums of all the layout's amounts, with a caption over the columns before them.
Line totals(const Layout& layout, Style style, Content caption);
// The same with other figures than the sums.
using Figure = std::function<Money(const Scope&, const QByteArray& column)>;
Line figures(const Layout& layout, Style style, Content caption, const Figure& figure);
// Rows with the same text in a column, between that text and their totals. A Heading gets a Total, a
// Subheading a Subtotal.
Group namedGroup(const Layout& layout, Style heading, const QByteArray& column,
                 const QString& ifBlank);
Group typeGroup(const Layout& layout, Style heading);  // by ACTYPE
// The same with a name that is made of the row.
Group captionedGroup(const Layout& layout, Style heading, const QByteArray& by,
                     QString (*name)(const Row&));

// Divides the rows by ACCOUNT_TYPE into balance sheet and income statement, and on llGrpByDept by
// DEPARTMENT before that. Amounts get their totals, and on llShowOutofBal a warning where they do not
// come to 0. The columns have to be there already.
void addSections(Layout& layout, const Values& values);
// The departments alone, without totals. They come before any other group.
void addDepartments(Layout& layout, const Values& values);
// The foot of what has to balance: that of each department, or else that of the report.
Lines& footOfBalance(Layout& layout, const Values& values);

// The lines of accounts that have a row for each adjustment, with PK and nCount from 1: JE and REFNO of
// each row, MEMOBAL, TB and WPREF of the first, and `closing` of the last. It is the innermost group.
void addSpreadAccounts(Layout& layout, std::vector<Cell> closing = {{"ATB"}});
bool isLastOfAccount(const Scope& scope);

}  // namespace layouts
