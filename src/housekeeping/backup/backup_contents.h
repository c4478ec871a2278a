// A look into a backup.
#pragma once

#include "platform/transfer/zip.h"
#include "tables/row_list.h"

namespace housekeeping {

QString selectBackupFile(const QString& folder);  // to begin in; empty when the person cancels

// FILENAME, UNCFS, DATE and TIME of each member, by name.
tables::RowList contentsOf(const platform::ZipArchive& archive);
void showContents(const QString& archive);  // in a preview, or says that there are none

}  // namespace housekeeping
