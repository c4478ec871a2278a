#include "exchange/converters/defined_layouts.h"

#include "exchange/converters/account_types.h"
#include "exchange/converters/import_files.h"
#include "exchange/import/cut_texts.h"
#include "exchange/import/totals.h"

namespace exchange {

namespace {

ImportRow accountIn(const Sheet::Row& row, const Cell& number, const QString& name) {
    const QString ACNO = accountNumber(number);
    if (name.trimmed().isEmpty() && Totals::areNamedIn(ACNO))
        return {row.place(), {}, ACNO};  // no account, and perhaps no total
    return {row.place(), ACNO, name};
}

// Of the column that was chosen for the balances. Where that has the debits alone, the credits stand behind it,
// perhaps after an empty column, and behind an amount may stand its "Cr".
class ChosenBalances {
   public:
    ChosenBalances(const Sheet& sheet, const std::vector<Sheet::Row>& rows, int chosen)
        : column_(debitsOf(sheet, chosen)),
          creditColumn_(creditsBehind(sheet, column_)),
          balances_(rows, {column_, creditColumn_}) {
        tables::Money credits;
        ImportRow account;
        for (const Sheet::Row& row : rows)
            if (hasCredits() || isMarked(row[column_ + 1], "CR"))
                credits += balances_.read(row[hasCredits() ? creditColumn_ : column_], account);
        haveCreditsTheirSign_ = credits < tables::Money();
    }

    ImportRow with(const Sheet::Row& row, ImportRow account) const {
        account = balances_.with(row[column_], std::move(account));
        if (hasCredits()) {
            const tables::Money credit = balances_.read(row[creditColumn_], account);
            account.BB += haveCreditsTheirSign_ ? credit : -credit;
        } else if (!haveCreditsTheirSign_ && isMarked(row[column_ + 1], "CR")) {
            account.BB = std::min(account.BB, -account.BB);
        }
        return account;
    }

   private:
    bool hasCredits() const { return creditColumn_ >= 0; }

    static bool isMarked(const Cell& cell, const char* mark) {
        return cell.trimmed().remove(u'.').compare(QLatin1String(mark), Qt::CaseInsensitive) == 0;
    }
    static bool areHeadings(const Cell& first, const Cell& second) {
        return (beginsWithWord(first.text(), "DEBIT") && beginsWithWord(second.text(), "CREDIT")) ||
               (isMarked(first, "DR") && isMarked(second, "CR"));
    }
    // -1: that column has no debits alone.
    static int creditsBehind(const Sheet& sheet, int debit) {
        for (const Sheet::Row& row : sheet.filledRows())
            for (const int credit : {debit + 1, debit + 2}) {
                if (areHeadings(row[debit], row[credit])) return credit;
                if (!row[credit].trimmed().isEmpty()) break;
            }
        return -1;
    }
    // The credits may have been chosen instead.
    static int debitsOf(const Sheet& sheet, int chosen) {
        for (const int debit : {chosen - 1, chosen - 2})
            if (creditsBehind(sheet, debit) == chosen) return debit;
        return chosen;
    }

    int column_, creditColumn_;
    bool haveCreditsTheirSign_ = false;
    Balances balances_;
};

void cutToAccountLength(std::vector<ImportRow>& rows, bool llNoBalanceNew) {
    const int gnACLEN = core::selectedClient().gnACLEN;
    CutTexts cut;
    for (ImportRow& row : rows) {
        const QString whole = core::accountKey(row.ACNO);
        row.ACNO = whole.left(gnACLEN).trimmed();
        if (!llNoBalanceNew || !row.BB.isZero()) cut.add(whole, row.ACNO);
    }
    cut.ask(gnACLEN);
}

int columnIn(const Sheet& sheet, const QString& letters) {
    const int column = columnOf(letters);
    if (column < 0 || column >= sheet.columnCount())
        stopImport("COLUMN NOT FOUND IN EXCEL FILE!",
                   "The first worksheet of your Excel file has no column " + letters.trimmed() +
                       "!\n\nClick the DEFINE LAYOUT button to make changes.  Nothing has been "
                       "imported.");
    return column;
}

}  // namespace

Conversion import_csv_file(const ImportChoices& choices, const CsvLayout& layout) {
    const Sheet file = csvFile(choices.lcImportFile);
    const std::vector<Sheet::Row> rows = file.filledRows(1);
    const ChosenBalances balances(file, rows, layout.loc_bb - 1);
    Conversion conversion;
    for (const Sheet::Row& row : rows) {
        conversion.rows.push_back(balances.with(
            row, accountIn(row, row[layout.loc_acno - 1], shortText(row[layout.loc_acna - 1]))));
    }
    cutToAccountLength(conversion.rows, choices.llNoBalanceNew);
    return conversion;
}

Conversion import_xls_file(const ImportChoices& choices, const XlsLayout& layout) {
    const Sheet sheet = xlsFile(choices.lcImportFile);
    const std::vector<Sheet::Row> rows = sheet.filledRows(layout.skipline1 ? 1 : 0);
    Conversion conversion{.closing = {.offersAnotherYear = true}};
    if (rows.empty()) return conversion;

    const int number = columnIn(sheet, layout.col_acno), name = columnIn(sheet, layout.col_acna),
              balance = columnIn(sheet, layout.col_bb);
    const bool hasTypes = !layout.col_at.isEmpty() && !choices.llPriorYr();
    const int type = hasTypes ? columnIn(sheet, layout.col_at) : -1;
    const AccountTypes types;
    const ChosenBalances balances(sheet, rows, balance);
    for (const Sheet::Row& row : rows) {
        conversion.rows.push_back(
            balances.with(row, accountIn(row, row[number], shortText(row[name]))));
        conversion.rows.back().type = types[typeOfLetter(row[type].trimmed())];
    }
    return conversion;
}

Conversion import_txt_file(const ImportChoices& choices, const TxtLayout& layout) {
    const Sheet file = textFile(choices.lcImportFile);
    const int width =
        std::max({layout.start_acno + layout.len_acno, layout.start_acna + layout.len_acna,
                  layout.start_bb + layout.len_bb}) -
        1;
    if (file.row(0)[0].text().size() < width)
        stopImport("ASCII FILE LINE LENGTH INVALID!",
                   "The length of each line the ASCII file you selected is SHORTER than the length "
                   "you entered in the DEFINE LAYOUT screen!\n\nYou will either need to select a "
                   "new file or change your entries in the DEFINE LAYOUT SCREEN.");

    std::vector<Sheet::Placed> fields;
    for (const Sheet::Row& row : file.filledRows()) {
        const QString line = row[0].text();
        fields.push_back({row.place(), 0, line.mid(layout.start_acno - 1, layout.len_acno)});
        fields.push_back({row.place(), 1, line.mid(layout.start_acna - 1, layout.len_acna)});
        fields.push_back({row.place(), 2, line.mid(layout.start_bb - 1, layout.len_bb)});
    }
    const Sheet sheet(std::move(fields));
    const std::vector<Sheet::Row> rows = sheet.filledRows();
    const Balances balances(rows, {2});
    Conversion conversion;
    for (const Sheet::Row& row : rows)
        conversion.rows.push_back(balances.with(row[2], accountIn(row, row[0], row[1].text())));
    return conversion;
}

}  // namespace exchange
