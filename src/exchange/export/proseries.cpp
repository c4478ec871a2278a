#include "exchange/export/proseries.h"

#include <QtEndian>

#include "accounts/group_codes.h"
#include "core/account_rows.h"
#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/group_totals.h"
#include "core/ledger/closing_shares.h"
#include "exchange/export/export_formats.h"
#include "tables/error.h"
#include "tables/file.h"

namespace exchange {

using tables::Record;
using tables::RowList;

namespace {

constexpr char EndMark = 0x1A;
constexpr int RecordCountAt = 4;  // in a table's header

const std::shared_ptr<const tables::Layout>& proSeriesLayout() {
    static const auto layout = tables::Layout::parse(
        "PLCODE C(1), ACCTNO C(12), ACCTDESC C(25), ABAL N(13), FBAL N(13), SBAL N(13), OBAL N(13)",
        tables::Layout::Kind::Plain);
    return layout;
}

void setCut(Record& record, const tables::Field& field, const QString& text) {
    const tables::CodePage& page = record.layout().codePage();
    record.set(field, page.toText(page.toBytes(text.left(field.width)).toStdString()));
}

// The line of an account that the export has: its own, or that of its group.
auto lineOf(const QString& ACNO, RowList& rows) {
    const auto groupOf = [](const RowList::Row& row) {
        return std::pair(row.text("ACCOUNT_TYPE"), row.text("GCODE"));
    };
    const auto account = std::ranges::find_if(rows, [&](const RowList::Row& row) {
        return core::isSameAccount(row.text("ACNO").trimmed(), ACNO.trimmed());
    });
    if (account == rows.end() || account->text("GCODE").isEmpty()) return account;
    return std::ranges::find(rows, groupOf(*account), groupOf);
}

// So that the balance sheet alone comes to zero, with the year's result in the closing accounts' lines.
void closeInto(std::vector<core::ClosingAccount> closing, const tables::Table& COA, RowList& rows) {
    std::erase_if(closing, [&](const core::ClosingAccount& account) {
        return lineOf(account.ACNO, rows) == rows.end();
    });
    // In whole units, which are divided as cents are elsewhere.
    const auto result = tables::Money::fromCents(rows.sum("GAMT").cents() / 100);
    for (const auto& share : core::ClosingShares(COA, closing).of(result)) {
        const auto line = lineOf(share.ACNO, rows);
        line->set("GAMT", line->money("GAMT") - tables::Money::fromUnits(share.AMT.cents()));
    }
}

RowList groupedAccounts(const ExportChoices& choices) {
    const QString& stem = core::selectedClient().gcFileSelected;
    const auto zero = [](const Record&) { return tables::Money(); };
    RowList PRINREPORT =
        core::accountRows(stem, {core::balanceField(choices.lnBook, 0) + " AS BALANCE, " +
                                     accounts::groupOf(choices.lnGroup) + " AS GCODE, " +
                                     accounts::subGroupOf(choices.lnGroup) + " AS SCODE",
                                 {"MEMOBAL N(17,2)", zero},
                                 {"GAMT N(17,2)", zero},
                                 {"SAMT N(17,2)", zero},
                                 {"GAMT_M N(17,2)", zero},
                                 {"SAMT_M N(17,2)", zero},
                                 {"SCODEPRINT L", [](const Record&) { return false; }}});
    PRINREPORT.removeIf([&](const RowList::Row& row) {
        return !choices.holds(row.text("ACNO"), ExportChoices::Reach::OfShorter);
    });
    core::Group_Round_Data(PRINREPORT.sort("ACCOUNT_TYPE, ACNO"), true);

    std::vector<core::ClosingAccount> closing = core::closingAccountsOf(stem);
    std::erase_if(closing, [&](const core::ClosingAccount& account) {
        return !choices.holds(account.ACNO, ExportChoices::Reach::OfBound);
    });
    closeInto(std::move(closing), core::openMember(stem, core::Member::COA), PRINREPORT);
    return PRINREPORT;
}

QByteArray beginningOf(const QString& path, std::optional<std::int64_t> size = {}) {
    const auto file = tables::File::open(path, tables::File::Access::Read);
    QByteArray bytes(size.value_or(file->size()), Qt::Uninitialized);
    file->read(0, bytes.data(), std::size_t(bytes.size()));
    return bytes;
}

// Its fields are found by their names.
QByteArray appendedTable(const std::vector<Record>& lines, const QString& path) {
    const tables::Table table(path, {.readOnly = true, .ask = false, .withIndex = false});
    const tables::Layout& layout = table.layout();
    if (!table.isWhole() || layout.hasStructuralIndex())
        throw tables::TableError(tables::Trouble::Damaged, path, "it is no plain and whole table");
    for (const tables::Field& field : proSeriesLayout()->fields())
        if (const tables::Field& own = table.field(field.name);
            field.isText() ? !own.isText() : !own.isNumber())
            throw tables::TableError(tables::Trouble::Damaged, path,
                                     "its field " + field.name + " is of another type");

    const tables::RecordNumber count = table.recordCount();
    QByteArray bytes =
        beginningOf(path, layout.headerLength() + std::int64_t(count) * layout.recordLength());
    for (const Record& line : lines) {
        Record record = table.newRecord();
        for (const tables::Field& field : proSeriesLayout()->fields()) {
            if (field.isText())
                setCut(record, table.field(field.name), line.text(field));
            else
                record.set(table.field(field.name), line.number(field));
        }
        bytes.append(QByteArrayView(record.bytes()));
    }
    qToLittleEndian(quint32(count + lines.size()), bytes.data() + RecordCountAt);
    return bytes + EndMark;
}

}  // namespace

std::vector<Record> proSeriesLines(const ExportChoices& choices) {
    const tables::Layout& layout = *proSeriesLayout();
    const tables::Field& ACCTNO = layout.field("ACCTNO");
    std::vector<Record> lines;
    for (const RowList::Row& row : groupedAccounts(choices)) {
        if (row.money("GAMT").isZero()) continue;
        const QString code = row.text("GCODE");
        Record& line = lines.emplace_back(proSeriesLayout());
        line.set(layout.field("PLCODE"), row.text("ACCOUNT_TYPE") == "IS" ? "Y" : "N");
        setCut(line, ACCTNO, code.isEmpty() ? row.text("ACNO") : code);
        setCut(line, layout.field("ACCTDESC"), code.isEmpty() ? row.text("ACNA") : code);
        for (const char* amount : {"ABAL", "FBAL", "SBAL", "OBAL"})
            line.set(layout.field(amount), row.money("GAMT"));
    }
    std::ranges::stable_sort(lines, {}, [&](const Record& line) { return line.stored(ACCTNO); });
    return lines;
}

QByteArray proSeriesTable(const std::vector<Record>& lines, const QString& appendTo) {
    if (!appendTo.isEmpty()) return appendedTable(lines, appendTo);
    QByteArray bytes = proSeriesLayout()->headerBytes(quint32(lines.size()), false);
    for (const Record& line : lines)
        bytes.append(QByteArrayView(line.bytes()));
    return bytes + EndMark;
}

QByteArray proSeriesText(const std::vector<Record>& lines, const QString& appendTo) {
    QByteArray before = appendTo.isEmpty() ? QByteArray() : beginningOf(appendTo);
    if (before.endsWith(EndMark)) before.chop(1);
    if (!before.isEmpty() && !before.endsWith('\n') && !before.endsWith('\r')) before += "\r\n";

    ExportFields fields;
    for (const tables::Field& field : proSeriesLayout()->fields())
        fields.push_back(&field);
    const std::unique_ptr<ExportFormat> text = fixedWidthFormat(fields);
    for (const Record& line : lines)
        text->add(line);
    return before + text->finish();
}

}  // namespace exchange
