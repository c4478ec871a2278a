#pragma once

#include <QString>

namespace classes {

// What was copied from elsewhere, for a box of one line. Every cell of a spreadsheet comes with its line end, with
// which a payee or an account would be another one. What parts several lines or cells becomes a blank.
QString onOneLine(QString text);

// Tells that it can not be entered, as it was typed or pasted.
void tellNotTaken(const QString& text, const QString& why = "Nothing has been changed.");
void tellTooLong(const QString& text, int room);

}  // namespace classes
