// Client files in ZIP archives: backups, and what a client file was before its year was closed.
// Names that begin with a full stop are neither packed nor unpacked.
#pragma once

#include <QString>
#include <QStringList>

#include "core/client/client_files.h"
#include "platform/transfer/zip.h"

namespace core {

// Of a path below a folder. Is it ABC.* of that client? Has it a name that begins with a full stop? Those
// are the program's own, such as side files, or the system's; Windows does not hide them.
bool isNamed(const QString& path, const QString& client);
bool isHidden(const QString& path);

// What goes into an archive: all files of a client's name, ABC.*, the accountant's own too; or all files
// of a folder. Hidden ones and sub-folders are left out.
QStringList filesNamed(const QString& stem);
QStringList filesIn(const QString& folder);

// Packs them in the place of an older archive, which is left out itself. Others may work in the client
// files meanwhile: no entry is packed in part. False: `progress` has stopped it; then, and when anything
// fails (TableError), the older archive is as it was.
bool packFiles(const QString& archive, const QStringList& files,
               const platform::Progress& progress = {},
               platform::Older older = platform::Older::Replaced);

// The names of the client files in an archive: ABC, or DATA/ABC where another program has stored folders.
QStringList clientFilesIn(const platform::ZipArchive& archive);

// The one client that an archive of a closed year holds, by the name that he had then. Throws NotFound where
// there is none, or more than one.
QString clientOfYear(const platform::ZipArchive& archive);

// Puts the client file `name` back as `stem`, as a whole or not at all; what the client file there has
// and the archive lacks stays or goes. The accountant's own files of that name come back where there
// are none. Nobody else may use the client file; one that is not whole is refused. False: stopped.
bool putBackClientFile(const platform::ZipArchive& archive, const QString& name,
                       const QString& stem, NewClientFile::Others others,
                       const platform::Progress& progress = {},
                       const AskedClientFile& replaced = {});
// All files that belong to no client file of the archive, or those of them that are wanted, where there
// are none of their names. One whose name would lead out of the folder is passed over.
using WantedMember = std::function<bool(const platform::ZipArchive::Member&)>;
bool putBackOtherFiles(const platform::ZipArchive& archive, const QString& folder,
                       const platform::Progress& progress = {}, const WantedMember& isWanted = {});

}  // namespace core
