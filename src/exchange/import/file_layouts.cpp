#include "exchange/import/file_layouts.h"

#include "core/asking.h"

namespace exchange {

namespace {

const char* refused(const QString& title, const QString& text, const char* box) {
    core::asking().tell(title, text, core::Icon::Stop);
    return box;
}

}  // namespace

const char* CsvLayout::check() const {
    if (loc_acno == loc_acna)
        return refused("ACCOUNT NUMBER AND NAME HAVE SAME FIELD!",
                       "The account number and account name can NOT be assigned the same field!",
                       "spnACNO");
    if (loc_acno == loc_bb)
        return refused(
            "ACCOUNT NUMBER AND BEGINNING BALANCE HAVE SAME FIELD!",
            "The account number and beginning balance can NOT be assigned the same field!",
            "spnACNO");
    if (loc_acna == loc_bb)
        return refused("ACCOUNT NAME AND BEGINNING BALANCE HAVE SAME FIELD!",
                       "The account name and beginning balance can NOT be assigned the same field!",
                       "spnACNA");
    return nullptr;
}

QStringList CsvLayout::described() const {
    return {"Account Number field is:  " + QString::number(loc_acno),
            "Account Name field is:  " + QString::number(loc_acna),
            "Beginning Balance field is:  " + QString::number(loc_bb)};
}

const char* XlsLayout::check(bool llImportTypes) {
    const char* wrong = nullptr;
    const auto need = [&](QString& column, const QString& what, const char* box,
                          const char* suggested) {
        if (!column.trimmed().isEmpty()) return;
        wrong = refused(
            "COLUMN NOT ENTERED FOR " + what.toUpper() + "!",
            "You must enter a column where the " + what + " is located in your Excel file!", box);
        column = suggested;
    };
    need(col_acno, "account number", "txtCOL_ACNO", "C");
    need(col_acna, "account name", "txtCOL_ACNA", "D");
    need(col_bb, "beginning balance", "txtCOL_BB", "AB");
    if (llImportTypes) need(col_at, "ACCOUNT TYPE", "txtCOL_AT", "");
    return wrong;
}

QStringList XlsLayout::described() const {
    return {"Account Number column is:  " + col_acno.trimmed(),
            "Account Name column is:  " + col_acna.trimmed(),
            "Beginning Balance column is:  " + col_bb.trimmed()};
}

const char* TxtLayout::check() {
    const char* wrong = nullptr;
    const auto needStart = [&](int& start, const QString& what, const char* box, int suggested) {
        if (start > 0) return;
        wrong = refused("STARTING LOCATION NOT ENTERED FOR " + what.toUpper() + "!",
                        "You must enter a starting location where the " + what +
                            " can be found in your ASCII file!",
                        box);
        start = suggested;
    };
    const auto needLength = [&](int& length, const QString& what, const char* box, int most) {
        if (length > 0 && length <= most) return;
        wrong = refused(
            "INVALID LENTH ENTERED FOR " + what.toUpper() + "!",
            QString("The length of the %1 must be greater than 0 and less than or equal to %2!")
                .arg(what)
                .arg(most),
            box);
        length = most;
    };
    needStart(start_acno, "account number", "txtSTART_ACNO", 1);
    needStart(start_acna, "account name", "txtSTART_ACNA", 21);
    needStart(start_bb, "beginning balance", "txtSTART_BB", 61);
    needLength(len_acno, "account number", "txtLEN_ACNO", core::selectedClient().gnACLEN);
    needLength(len_acna, "account name", "txtLEN_ACNA", NameWidth);
    needLength(len_bb, "beginning balance", "txtLEN_BB", BalanceWidth);
    return wrong;
}

QStringList TxtLayout::described() const {
    const QString line = "%1 start position is:  %2 and length is %3";
    return {line.arg("Account Number").arg(start_acno).arg(len_acno),
            line.arg("Account Name").arg(start_acna).arg(len_acna),
            line.arg("Beginning Balance").arg(start_bb).arg(len_bb)};
}

}  // namespace exchange
