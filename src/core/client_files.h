// Client files as wholes: made, copied, renamed, erased, packed into an archive and put back from it.
//
// All of these first make sure that nobody else uses a file that will change and that the target can
// be written; then they write beside it, and exchange everything at the end. Whatever stops them, the
// old files or the new ones are there, never some of each. Refusals are thrown as TableError, whose
// `file` names the one that is in use or cannot be written; nothing has happened then.
//
// Only members of the client file are ever replaced, renamed or erased: the accountant's own files of
// the same name stay. When the selected client's files were replaced, his profile is loaded again.
#pragma once

#include <QString>
#include <QStringList>

#include "core/client_tables.h"

namespace core {

// Those that exist: tables, their indexes, archived entries, remembered choices, the mark of an
// archive copy.
QStringList filesOf(const QString& stem);
// The same client file, however it is written?
bool isSameClientFile(const QString& a, const QString& b);
// Throws InUse, naming the file, when somebody has one of its files open.
void requireFree(const QString& stem);

// With the three journals; the profile's record is the caller's business.
void Make_ZRV_Files(const QString& stem);

// Also takes away what the replaced client file had and this one lacks.
enum class ArchiveMark { Copy, LeaveOut };
void copyClientFile(const QString& from, const QString& to, ArchiveMark mark = ArchiveMark::Copy);
// With the archives of closed years beside it: ABC_2024.ZIP.
void renameClientFile(const QString& from, const QString& to);
void eraseClientFile(const QString& stem);

// Puts finished tables, which lie in the same folder, in the place of members, with indexes built
// anew. The exchange of a conversion.
struct NewMember {
    Member member;
    QString table;
};
void replaceMembers(const QString& stem, const std::vector<NewMember>& members);

}  // namespace core
