// Tables written as text, for people who maintain what ships with the program. The build turns them
// into real tables.
//
//     # The default chart of accounts. Lines like this one are remarks.
//     fields: ACNO C(20), ACNA C(40), ACTYPE C(35), ACTNO N(3), NOTES M
//     tag: ACNO = UPPER(ACNO)
//     columns: ACNO, ACNA, NOTES
//
//     ACTYPE: Assets - Current
//     ACTNO: 10
//     101 | Cash in Bank | The account of daily business.
//     102 | Petty Cash   |
//         Indented lines belong to the last column of their row.
//         In a memo each of them stays a line of its own.
//
// A row has a value for each of the columns; without `columns:` these are all fields. A column may fill
// several fields: "BB1 BB2". A row without a first value begins with a bar. A field's name with a colon
// gives its value for the rows below. What nobody gives stays empty. Dates are written 2024-12-31,
// times 2024-12-31 14:30:00, logical values yes or no, and \| stands for a bar that divides nothing.
//
// A table with the fields of one that the program knows names that one: `fields: COA`.
#pragma once

#include <QByteArray>
#include <QHash>
#include <QString>
#include <memory>
#include <stdexcept>
#include <vector>

#include "tables/index/index_file.h"
#include "tables/layout.h"
#include "tables/record.h"

namespace tables {

// Says where: "ACCOUNT_TYPES.DBF.table.txt:12: ACTNO holds no number: x".
class TextTableError : public std::runtime_error {
   public:
    using std::runtime_error::runtime_error;
};

// As Layout::parse() reads them, by the name of their table.
using KnownFields = QHash<QString, QByteArray>;

struct TextTable {
    std::shared_ptr<const Layout> layout;
    std::vector<TagSpec> tags;
    std::vector<Record> records;

    static TextTable read(const QString& path, const KnownFields& known = {});
    static TextTable parse(const QByteArray& utf8, const QString& name,
                           const KnownFields& known = {});

    // Makes the table with its memo file and its index, in the place of older ones. The same text
    // always gives the same bytes.
    void write(const QString& table) const;
};

}  // namespace tables
