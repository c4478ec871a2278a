// Where number, name and balance stand in a file whose layout the person defines himself.
//
// Each check() says what is wrong, puts a suggestion in its place where there is one, and answers the
// name of the box in which it is mended; null when all is well.
#pragma once

#include <QString>

#include "core/client/selected_client.h"

namespace exchange {

constexpr int NameWidth = 40, BalanceWidth = 17;  // in the chart of accounts

struct CsvLayout {
    int loc_acno = 1, loc_acna = 2, loc_bb = 3;

    const char* check() const;
    QStringList described() const;
};

struct XlsLayout {
    QString col_acno = "A", col_acna = "B", col_bb = "C";
    QString col_at = {};  // of the account type; empty: none
    bool skipline1 = true;

    const char* check(bool llImportTypes = false);
    QStringList described() const;
};

// To begin with that of our own export with all fields.
struct TxtLayout {
    int start_acno = 14, len_acno = core::selectedClient().gnACLEN;
    int start_acna = 34, len_acna = NameWidth;
    int start_bb = 852, len_bb = BalanceWidth;

    const char* check();
    QStringList described() const;
};

struct FileLayouts {
    CsvLayout csv = {};
    XlsLayout xls = {};
    TxtLayout txt = {};
};

}  // namespace exchange
