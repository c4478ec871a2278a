// Dated copies of a client file, made when the user leaves it and anything in it has changed. Whatever
// goes wrong is told and stops nothing.
#pragma once

#include <QDate>
#include <QString>
#include <QStringList>

namespace core {

// The selected file, unless it is such a copy itself. Where it is left for one of its own copies, `next`,
// today's copy stays for now: it may be the one that is being looked for.
void AUTO_ARCHIVE(const QString& next = {});
// Has a table of this client file changed since SAVE_BA_TIMES() looked at the selected one?
bool NEED_TO_ARCHIVE(const QString& stem);
void SAVE_BA_TIMES();
bool IS_BA();  // false: the selected file is such a copy, and the user does not wish to work in it
bool IS_BA(const QString& stem);  // the same for a file that is about to be selected

// Such a copy has a mark, which names the client file that it was made from. Empty when it names none.
bool isArchiveCopy(const QString& stem);
QString lcUnArcFile(const QString& copy);  // throws TableError
QDate dateOfCopy(const QString& copy);     // by its name, ABC_03_14_2024; invalid for another one

// Their names in the archive folder. The marks tell whose they are, and the names where what a mark names has gone.
QStringList archiveCopiesOf(const QString& client);
// For a client who has got another name: his copies keep theirs.
void markArchiveCopies(const QStringList& copies, const QString& client);

}  // namespace core
