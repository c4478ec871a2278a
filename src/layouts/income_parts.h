// The five parts of an income statement, and the results between them. As they are printed, revenues and
// other income are positive, and so are costs, operating expenses and taxes; other expenses are negative.
#pragma once

#include "core/type_sections.h"
#include "layouts/pieces.h"

namespace layouts {

using core::IncomePart;
using PartOf = IncomePart (*)(const Row&);
IncomePart IS_PART(const Row& row);  // an account without one counts among the other income
QString nameOf(IncomePart part);

// A part's total in one column, as it is printed.
using PartTotal = std::function<Money(const Scope&, const QByteArray& column, IncomePart)>;
PartTotal totalOfRows(PartOf partOf);
// lnREVENUES, lnCOGS, lnEXPENSES, lnOTHER, and lnTAXES, in which an expense is negative.
PartTotal totalHandedOver(const Values& values);

// What is left after this part and all before it: gross profit after the costs, net income after taxes.
Line resultAfter(IncomePart part, const Layout& layout, const PartTotal& total);

// The rows of each part, between its name and its total.
Group incomeParts(const Layout& layout, PartOf partOf, const PartTotal& total);
// Puts the results between the parts, which are the layout's first group, and net income at the end.
void addResults(Layout& layout, PartOf partOf, const PartTotal& total);

}  // namespace layouts
