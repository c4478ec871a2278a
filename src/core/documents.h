// Files outside the program, such as a client's or an account's supporting document: opened, or shown
// where they lie. What goes wrong is told.
#pragma once

#include <QString>

namespace core {

// With the program that belongs to it. One that cannot be opened is shown in its folder. A client may come
// from elsewhere: before a program or a script runs, or an address other than a web page's or a mailbox is
// followed, a question names it.
void openDocument(const QString& file);
void tellIfNotOpened(const QString& file, int result);  // the same after platform::GO_URL

// Selected in its folder; the folder alone when the file is gone.
void showLocation(const QString& file);

// For a chooser: this folder where it exists, else the current one.
QString folderToBeginIn(const QString& folder);
// Has a client file room for the path of this supporting document? Says so when it hasn't.
bool acceptsDocumentPath(const QString& path);

}  // namespace core
