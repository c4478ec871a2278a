// Pages for the browser: those that ship with the program, and the maker's.
#pragma once

#include <QString>

namespace shell {

// 1 what is new, 2 the tutorial, 3 frequently asked questions; any other key does nothing.
void html_call_form(int key);
void openShippedPage(const QString& file);

QString makers(const QString& setting);  // "Telephone", "Fax", ...: his section of ZRV_SETTINGS.INI
QString makersPage(const QString& page);
inline QString discussionBoard() { return makersPage("discussion.html"); }

// A page of the web, or a new mail. Addresses come from a file that others may be able to change, so nothing
// else is opened. One without "https://" gets it. What goes wrong is told.
void openAddress(const QString& address);

}  // namespace shell
