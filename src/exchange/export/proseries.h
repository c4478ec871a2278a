// The trial balance as the tax package ProSeries imports it: a line for each group code, or for an account
// without one, in whole units. All of this throws TableError.
#pragma once

#include "exchange/export/export_choices.h"
#include "tables/record.h"

namespace exchange {

// Of the selected client, by their numbers; none whose amount is 0.
std::vector<tables::Record> proSeriesLines(const ExportChoices& choices);

// The bytes of a dBASE III table or of a text file with these lines, behind those of an existing file when
// one is named.
QByteArray proSeriesTable(const std::vector<tables::Record>& lines, const QString& appendTo = {});
QByteArray proSeriesText(const std::vector<tables::Record>& lines, const QString& appendTo = {});

}  // namespace exchange
