// Debit and credit, in all the forms in which people and programs of many countries write them.
#pragma once

#include <QString>

namespace core {

enum class AmountSide { None, Debit, Credit };

// Of a text that is nothing but a mark: "Dr.", "credit", "(CR)", "H".
AmountSide markedSide(QStringView text);

// Of a longer text, a column's title or a number's format: "YTD Debit", "CR ($)". Of two, the one in
// parentheses is negative: "Credit (Debit)" is Credit. None where neither or both are meant.
AmountSide namedSide(const QString& text);

}  // namespace core
