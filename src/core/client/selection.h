// How a client file becomes the selected one, and the list of those that were selected last.
#pragma once

#include <QString>

namespace core {

// Answers the stem, or an empty text when a check has refused the file; the selection then stays as
// it was. It stays as well when the user does not want a checked-out file, which answers the stem:
// what is selected says selectedClient() alone. `llShowClientInfo` opens Client Information
// afterwards.
QString SELECT_FILE(const QString& lcFileSelected, bool llShowClientInfo = true,
                    bool llUpdateMRSF = true);
void SELECT_FILE2(const QString& stem);  // without any check
// Says that the selected file is marked as checked out, and that it should not have been selected.
void tellCheckedOut(const QString& notes);
// The same, once, where a colleague has marked it since. For commands that are about to begin.
void followCheckout();
// Entry "1" ... "8" of the recent files. Empty when it is not found or refused.
QString QuikSelect(const QString& lcFileNumber, bool llShowClientInfo = false);

// The client file that an entry of that list names: "1. C:\ZRVDATA\ABC". Empty when the entry is.
QString stemOfRecent(const QString& entry);
bool isOnFloppyDisk(const QString& stem);  // drive A or B

void UPDATE_MRSF();  // the selected file comes first
void REMOVE_FROM_MRSF(const QString& stem);
void renameInMRSF(const QString& stem, const QString& renamed);  // where it stands there

}  // namespace core
