// Writes the selected client's chart of accounts into a file for another program. The file is written
// beside its place and swapped in: one that is there already stays until the new one is whole.
#pragma once

#include "exchange/export/export_choices.h"

namespace exchange {

// Asks about an existing file of ProSeries, and tells how it has ended.
void create_export_file(const ExportChoices& choices);

// The same without a word; throws TableError. Only files of ProSeries are appended to.
enum class Existing { Overwritten, AppendedTo };
void writeExportFile(const ExportChoices& choices, Existing existing = Existing::Overwritten);

}  // namespace exchange
