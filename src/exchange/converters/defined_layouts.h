// The converters of files whose layout the person has defined: comma-separated, spreadsheet and
// fixed-position. They throw Unreadable and ImportStopped.
#pragma once

#include "exchange/import/conversion.h"
#include "exchange/import/file_layouts.h"
#include "exchange/import/import_choices.h"

namespace exchange {

// Of the columns of number, name and balance; empty where one has nothing.
QStringList chosenTitles(const QString& file, const CsvLayout& layout);
QStringList chosenTitles(const QString& file, const XlsLayout& layout);

Conversion import_csv_file(const ImportChoices& choices, const CsvLayout& layout);
Conversion import_xls_file(const ImportChoices& choices, const XlsLayout& layout);
Conversion import_txt_file(const ImportChoices& choices, const TxtLayout& layout);

}  // namespace exchange
