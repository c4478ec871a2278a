#pragma once

#include <QClipboard>

namespace classes {

// What is on the clipboard, for a box of one line. Every cell of a spreadsheet comes with its line end,
// with which a payee or an account would be another one.
QString textToPaste(QClipboard::Mode from = QClipboard::Clipboard);
QString onOneLine(QString text);  // what parts several lines or cells becomes a blank

// Tells what had no room, if anything: the end of a text that is longer than can be entered here.
bool tellCutOff(const QString& end, int longest);

// Tells that it can not be entered, so that nobody takes the old value for it.
void refusePasted(const QString& text);

}  // namespace classes
