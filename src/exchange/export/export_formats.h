// The forms in which records are exported. Each takes them one by one, and answers the bytes of its file.
// Texts are in code page 1252.
#pragma once

#include <memory>
#include <vector>

#include "tables/record.h"

namespace exchange {

using ExportFields = std::vector<const tables::Field*>;  // of types C, N and D

class ExportFormat {
   public:
    virtual ~ExportFormat() = default;
    virtual void add(const tables::Record& record) = 0;
    virtual QByteArray finish() = 0;
};

// With the names of the fields in their first row.
std::unique_ptr<ExportFormat> commaSeparatedFormat(ExportFields fields);
// Excel 2.x, or Excel 97 where that has too few rows. Throws Full when they are too many for both.
std::unique_ptr<ExportFormat> worksheetFormat(ExportFields fields, std::size_t records);

// The fields side by side in their full widths.
std::unique_ptr<ExportFormat> fixedWidthFormat(ExportFields fields);

}  // namespace exchange
