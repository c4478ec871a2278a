#include "exchange/converters/packages.h"

#include <QFileInfo>

#include "exchange/converters/account_types.h"
#include "exchange/converters/import_files.h"
#include "exchange/readers/amounts.h"

namespace exchange {

using namespace columns;

namespace {

Conversion passportReport(const Sheet& report, int firstRow,
                          tables::Money (*balanceOf)(const Sheet::Row&)) {
    Conversion conversion{
        .rules = {.writesZeroIntoExisting = true, .counted = WritingRules::Counted::WithBalance}};
    int nameRow = -1;
    for (const Sheet::Row& row : report.filledRows(firstRow)) {
        const QString line = row[A].text();
        if (row.place() == nameRow || !line.startsWith('0') || line.mid(4, 1) != "-") continue;
        nameRow = row.place() + 1;
        conversion.rows.push_back(
            {row.place(), line.left(8), report.row(nameRow)[A].text().left(40), balanceOf(row)});
    }
    return conversion;
}

ImportRow goSystemAccount(const Sheet::Row& row, const AccountTypes& types) {
    QString code;
    for (const Column letter : {C, D, E})
        code += row[letter].text().leftJustified(1, ' ', true);
    const std::vector<tables::Money> yearBefore = {row[M].amount()};
    return {.place = row.place(),
            .ACNO = row[A].text().left(20),
            .ACNA = row[B].text().left(50),
            .BB = row[S].amount(),
            .earlier = {{yearBefore, yearBefore, yearBefore}},
            .type = types[goSystemType(code)]};
}

constexpr ClosingSteps GoSystemClosing = {.lengthCheck = ClosingSteps::LengthCheck::Never};

// A title above it may begin with "Account" too, so capitals go first.
std::optional<int> goSystemHeading(const Sheet& sheet) {
    for (const Qt::CaseSensitivity letters : {Qt::CaseSensitive, Qt::CaseInsensitive})
        for (const Sheet::Row& row : sheet.filledRows())
            if (row[A].text().startsWith("ACCOUNT", letters)) return row.place();
    return {};
}

}  // namespace

Conversion import_peachtree_csv(const QString& file) {
    const Sheet sheet = csvFile(file);
    const AccountTypes types;
    Conversion conversion;
    for (const Sheet::Row& row : sheet.filledRows()) {
        if (row[D].trimmed().startsWith("TRUE")) continue;  // inactive
        const int code = int(amountIn(row[C].trimmed().left(2)).cents() / 100);
        conversion.rows.push_back({.place = row.place(),
                                   .ACNO = shortText(row[A]),
                                   .ACNA = shortText(row[B]),
                                   .BB = row[E].amount(),
                                   .type = types[get_account_type(code)]});
    }
    return conversion;
}

Conversion import_peachtree_xls(const QString& file) {
    const Sheet sheet = xlsFile(file);
    Conversion conversion;
    for (const Sheet::Row& row : sheet.filledRows())
        if (const QString name = shortText(row[B]); !name.isEmpty())
            conversion.rows.push_back(
                {row.place(), shortText(row[A]), name, debitOrCredit(row[C], row[D])});
    return conversion;
}

Conversion import_passport_prt(const QString& file) {
    return passportReport(textFile(file), 0, [](const Sheet::Row& row) {
        const QString line = row[A].text();
        const tables::Money amount = amountIn(line.mid(116, 14).remove(','));
        return line.mid(130, 2) == "CR" ? -amount.absolute() : amount;
    });
}

Conversion import_passport_csv(const QString& file) {
    return passportReport(csvFile(file), 1, [](const Sheet::Row& row) { return row[G].amount(); });
}

Conversion import_csa(const QString& file) {
    const Sheet sheet = csvFile(file);
    std::vector<Sheet::Row> rows = sheet.filledRows(1);
    std::erase_if(rows, [](const Sheet::Row& row) { return row[B].trimmed().isEmpty(); });

    // The second layout has a date where the first has its balance, and a date begins with a number.
    const auto hasFirstLayout = [](const Sheet::Row& row) {
        const QString text = row[O].trimmed();
        const bool isDate = text.contains('/') || text.count('-') > 1;
        return !isDate && !row[O].amount().isZero();
    };
    const Column balance = std::ranges::any_of(rows, hasFirstLayout) ? O : P;

    const AccountTypes types;
    Conversion conversion{.closing = {.summary = ClosingSteps::Summary::TrialBalanceCs}};
    for (std::size_t i = 2; i < rows.size(); ++i)  // the first two are no accounts
        conversion.rows.push_back({.place = rows[i].place(),
                                   .ACNO = shortText(rows[i][B]),
                                   .ACNA = shortText(rows[i][J]),
                                   .BB = rows[i][balance].amount(),
                                   .type = types[typeOfLetter(rows[i][H].text())]});
    return conversion;
}

Conversion import_go_system_audit(const QString& file) {
    const QString extension = QFileInfo(file).suffix().toUpper();
    const Sheet sheet = extension == "WK3" || extension == "WK4" ? lotusFile(file) : xlsFile(file);
    const AccountTypes types;
    Conversion conversion{.closing = GoSystemClosing};
    for (const Sheet::Row& row : sheet.filledRows(7))
        conversion.rows.push_back(goSystemAccount(row, types));
    return conversion;
}

Conversion import_go_system_xls(const QString& file) {
    const Sheet sheet = xlsFile(file);
    Conversion conversion{.closing = GoSystemClosing};
    const std::optional<int> heading = goSystemHeading(sheet);
    if (!heading) return conversion;

    const AccountTypes types;
    for (const Sheet::Row& row : sheet.filledRows(*heading + 2)) {
        const auto code = [&](Column column) { return row[column].text().left(25); };
        conversion.rows.emplace_back(goSystemAccount(row, types)).codes = {{"G1", code(I)},
                                                                           {"G2", code(J)},
                                                                           {"G3", code(K)},
                                                                           {"G4", code(G)},
                                                                           {"WPREF1", code(F)}};
    }
    return conversion;
}

}  // namespace exchange
