// What converters share: their file as rows, and the balances in it. Reading throws Unreadable.
#pragma once

#include "core/progress_note.h"
#include "core/written_number.h"
#include "exchange/import/conversion.h"
#include "exchange/readers/amounts.h"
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

// Accents aside: "Débit" and "Débito" are debits, too.
inline bool beginsWithWord(const QString& text, const char* word) {
    QString letters = text.trimmed().left(20).normalized(QString::NormalizationForm_D);
    letters.removeIf([](QChar c) { return c.isMark(); });
    return letters.startsWith(QLatin1String(word), Qt::CaseInsensitive);
}

// As it is typed. Where a spreadsheet has made a date of "1-2000", that is seen and not the number of its day.
inline QString accountNumber(const Cell& cell) {
    return core::inPlainCharacters((cell.isNumber() ? cell.shown() : cell.text()).left(254));
}

// The balances in these columns. What is no amount counts as 0, and the account keeps its text, so that
// it can be told.
class Balances {
   public:
    Balances(const std::vector<Sheet::Row>& rows, std::initializer_list<int> columns) {
        for (const Sheet::Row& row : rows)
            for (const int column : columns)
                amounts_.note(row[column]);
    }

    tables::Money read(const Cell& cell, ImportRow& account) const {
        const std::optional<tables::Money> amount = amounts_.read(cell);
        if (!amount && account.unread.isEmpty()) account.unread = shortText(cell.shown());
        return amount.value_or(tables::Money());
    }
    ImportRow with(const Cell& balance, ImportRow account) const {
        account.BB = read(balance, account);
        return account;
    }
    // Of a row that has both, the debit counts.
    ImportRow with(const Cell& debit, const Cell& credit, ImportRow account) const {
        account.BB = read(debit, account);
        if (account.BB.isZero()) account.BB = -read(credit, account);
        return account;
    }

   private:
    Amounts amounts_;
};

}  // namespace exchange
