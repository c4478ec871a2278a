// What converters share: their file as rows, and the texts in it. Reading throws Unreadable.
#pragma once

#include "core/progress_note.h"
#include "core/written_number.h"
#include "exchange/readers/lotus_reader.h"
#include "exchange/readers/text_reader.h"
#include "exchange/readers/unreadable.h"
#include "exchange/readers/xls_reader.h"

namespace exchange {

// As spreadsheets call them.
namespace columns {
enum Column { A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S };
}

template <class Reader>
Sheet importFile(const QString& file, Reader read) {
    const core::ProgressNote note(" READING IMPORT FILE ... PLEASE WAIT ");
    return read(bytesOfFile(file));
}

inline Sheet csvFile(const QString& file) { return importFile(file, readCommaSeparated); }
inline Sheet textFile(const QString& file) { return importFile(file, readLines); }
inline Sheet lotusFile(const QString& file) { return importFile(file, readLotus); }
inline Sheet xlsFile(const QString& file) {
    return importFile(file, [](QByteArrayView bytes) { return readWorkbook(bytes); });
}

// No field is longer. A workbook can show one long text in all its rows, and copies of that would not fit
// into memory.
inline QString shortText(const Cell& cell) { return cell.trimmed().left(254); }

// As it is typed. Where a spreadsheet has made a date of "1-2000", that is seen and not the number of its day.
inline QString accountNumber(const Cell& cell) {
    return core::inPlainCharacters((cell.isNumber() ? cell.shown() : cell.text()).left(254));
}

}  // namespace exchange
