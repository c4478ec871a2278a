// What a person does to a whole client file, with the questions before it and the messages after it.
#pragma once

#include "clientfiles/listing/file_list_table.h"

namespace clientfiles {

// What a copy would replace: a client file, also what is left of one without its profile. Nothing when none is there.
std::optional<core::AskedClientFile> clientThere(const QString& stem);

// False: it has not been done, and the person knows which file stood in the way. `replaced`: the
// client that he has agreed to overwrite; without one, what a colleague has made there meanwhile stays. The row of
// an overwritten client is read again: the copy's chart may be older, which no quick refresh notices.
bool tryToCopy(const ListedFile& file, const QString& to,
               const std::optional<core::AskedClientFile>& replaced, const QString& progressNote);
bool tryToRename(const ListedFile& file, const QString& newName);

// False: the file is gone, and the person was offered to remove its row.
bool CHECK_FILE_EXIST(FileListTable& list, const ListedFile& file, const QString& lcDoWhat);
bool canBeSelected(FileListTable& list, const ListedFile& file);  // which takes a chart, too

// Into a folder that the person chooses. Answers the copy's stem when he wants it listed.
QString copyListedFile(FileListTable& list, const ListedFile& file);
// True: its row is gone. A file that was to be erased and is in use keeps it.
bool deleteListedFile(FileListTable& list, const ListedFile& file);
bool removeListedFile(FileListTable& list, const ListedFile& file);

// No client is selected any more when his profile is gone.
void forgetDeletedSelection();

}  // namespace clientfiles
