#pragma once

#include <QClipboard>
#include <QLineEdit>
#include <QMenu>
#include <functional>

namespace classes {

// What is on the clipboard, for a box of one line. Every cell of a spreadsheet comes with its line end,
// with which a payee or an account would be another one.
QString textToPaste(QClipboard::Mode from = QClipboard::Clipboard);
QString onOneLine(QString text);  // what parts several lines or cells becomes a blank

// The menu of a right click, which is gone when it closes. Its Paste goes the way of the key.
QMenu* makeMenu(QLineEdit& box, const std::function<void()>& paste);

// Tells what had no room, if anything: the end of a text that is longer than can be entered here, and was
// "pasted" or "typed".
bool tellCutOff(const QString& end, int longest, const QString& entered);

// Tells that it can not be entered, so that nobody takes the old value for it.
void refusePasted(const QString& text);

}  // namespace classes
