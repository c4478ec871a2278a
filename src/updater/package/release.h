// The maker's side of an update (docs/releases.md). All of it throws TableError.
#pragma once

#include "updater/package/descriptor.h"

namespace updater {

// Into a new file that only its owner can read; answers the public key.
QString makeKeyPair(const QString& secretKeyFile);

// Puts the public key into the program folder's settings, and the updater there as UPDATER.NEW too. Then
// packs all of the folder, and writes the package and its signed descriptor into `into`.
void makeRelease(const QString& programFolder, const QString& secretKeyFile,
                 const UpdateNames& names, const QString& into);

}  // namespace updater
