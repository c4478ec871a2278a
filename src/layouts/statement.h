// What the financial statements share. Their head is lcRT_COMPANY, lcRT_STATEMENT and lcRT_YEAR_END, and
// lcRT_MEMO stands in the page foot.
#pragma once

#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

// The columns CAPTION and `amount`. The value named `pageBefore` is the first page's number less one.
Layout statement(const Values& values, const char* pageBefore, Column amount);

// Of a sheet in a workbook of statements, each of which has the company as its title. Departments have a set
// of their own.
QString nameAmongStatements(const Values& values, const QString& statement);

Line statementItem(const Layout& layout, Content caption, int indent = 1);  // with the row's amount
Line statementLine(const Layout& layout, Style style, Content caption, Content amount,
                   int indent = 0);

// The captions of all totals go to the right on llRJustify. The lines have to be there already.
Layout justified(Layout layout, const Values& values);

// A statement under its two names: in whole units, and with cents.
using StatementMaker = std::function<Layout(const Values&, bool isRounded)>;
Named rounded(const char* name, StatementMaker make);
Named notRounded(const char* name, StatementMaker make);

}  // namespace layouts
