// What the status panel tells of a client file, as it stands on the disk.
#pragma once

#include <QDate>
#include <QString>
#include <optional>
#include <vector>

#include "core/ledger/balances.h"

namespace shell {

struct FileInfo {
    struct Book {
        QString type;  // in a word
        QString description;
        core::NetIncome income;
        // The first account whose balance has overflowed; the income is not known then.
        std::optional<QString> unreadable = {};
    };

    QString company;
    QDate yearEnd;
    std::vector<Book> books;  // those that the client keeps
    int accounts = 0;
    QDate lastModified;  // of the chart of accounts
};

// Goes through the accounts once, for all books. Asks nobody: throws TableError also when a table is
// busy.
FileInfo readFileInfo(const QString& stem);

// "TX" is "TAX", "BK" is "BOOK", and any code with an O is "OTHER".
QString get_book_type(const QString& lcBT);

}  // namespace shell
