#include "exchange/brevant/brevant_data.h"

#include "core/files.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/error.h"

namespace exchange {

using tables::Field;
using tables::Money;
using tables::Record;

namespace {

QString clientTableIn(const QString& folder) {
    return platform::withSeparator(folder) + "BV_CLIENTS.DBF";
}
QString ratioTableIn(const QString& folder) {
    return platform::withSeparator(folder) + "BV_RDATA.DBF";
}

// In this order, each from what the row holds by then.
constexpr struct {
    const char *field, *of, *less;
} DerivedFigures[] = {{"WOR_CAP", "CUR_ASS", "CUR_LIA"},
                      {"STK_EQU", "TOT_ASS", "TOT_LIA"},
                      {"GRO_PRO", "NET_SAL", "COGS"},
                      {"NI_BT", "GRO_PRO", "TOT_EXP"},
                      {"NI_AT", "NI_BT", "INC_TAX"}};

const Field* figureField(const Record& row, QByteArrayView name) {
    const Field* field = row.layout().find(name);
    return field && QByteArray("NFBYI").contains(field->type) ? field : nullptr;
}

void setFigure(Record& row, const QByteArray& name, Money amount, const QString& table) {
    const auto refusal = [&](const QString& why) {
        return tables::TableError(tables::Trouble::DoesNotFit, table, why);
    };
    const Field* field = figureField(row, name);
    if (!field) throw refusal("it has no numeric field " + name);
    try {
        row.set(*field, amount);
    } catch (const tables::TableError&) {
        throw refusal("its field " + name + " has no room for " + amount.toString());
    }
}

bool isRowOf(const Record& row, const Field& PK_CLIENT, const BrevantData::Client& client) {
    return tables::compare(row.value(PK_CLIENT), client.PK_CLIENT) == 0;
}

}  // namespace

bool BrevantData::isDataFolder(const QString& folder) {
    return core::exists(clientTableIn(folder)) && core::exists(ratioTableIn(folder));
}

BrevantData::BrevantData(const QString& folder) : BVRDATA(ratioTableIn(folder)) {
    for (const char* needed : {"PK_CLIENT", "YEAR", "MONTH"})
        BVRDATA.field(needed);

    const tables::Table table(clientTableIn(folder), {.readOnly = true, .withIndex = false});
    const Field &PK_CLIENT = table.field("PK_CLIENT"), &COMPANY = table.field("COMPANY"),
                &CONTACT = table.field("CONTACT");
    for (tables::Cursor client(table); client.next();) {
        const QString company = client.text(COMPANY);
        clients_.push_back({client.record().value(PK_CLIENT),
                            (company.isEmpty() ? client.text(CONTACT) : company).toUpper()});
    }
    std::ranges::stable_sort(clients_, {}, &Client::CLIENT);
}

int BrevantData::placeOf(const std::optional<tables::Value>& key, const QString& company) const {
    const QString name = company.trimmed().toUpper();
    const auto first = [&](const auto& isIt) { return std::ranges::find_if(clients_, isIt); };
    auto found = first([&](const Client& client) {
        return key ? tables::compare(client.PK_CLIENT, *key) == 0 : client.CLIENT.trimmed() == name;
    });
    if (!key && found == clients_.end())
        found = first(
            [&](const Client& client) { return client.CLIENT.trimmed().startsWith(name.left(1)); });
    return found == clients_.end() ? 0 : int(found - clients_.begin());
}

QStringList BrevantData::years(const Client& client) const {
    const Field &PK_CLIENT = BVRDATA.field("PK_CLIENT"), &YEAR = BVRDATA.field("YEAR");
    QStringList years;
    for (tables::Cursor row(BVRDATA); row.next();)
        if (isRowOf(row.record(), PK_CLIENT, client)) years += row.text(YEAR);
    years.removeDuplicates();
    std::ranges::sort(years, std::greater<>());
    return years;
}

std::optional<Record> BrevantData::yearlyRow(const Client& client, const QString& year) const {
    const Field &PK_CLIENT = BVRDATA.field("PK_CLIENT"), &YEAR = BVRDATA.field("YEAR"),
                &MONTH = BVRDATA.field("MONTH");
    for (tables::Cursor row(BVRDATA); row.next();)
        if (isRowOf(row.record(), PK_CLIENT, client) && row.text(YEAR) == year &&
            row.text(MONTH).isEmpty())
            return row.record();
    return {};
}

tables::Written BrevantData::write(const Record& seen, const BrevantAmounts& amounts) {
    bool isAsSeen = true;
    const tables::Written written = tables::Unit::run(BVRDATA, [&](tables::Unit& unit) {
        const Record before = unit.record(BVRDATA, seen.number());
        Record after = before;
        for (const auto& [field, amount] : amounts)
            setFigure(after, field, amount, BVRDATA.path());
        for (const auto& [field, of, less] : DerivedFigures)
            setFigure(after, field, storedFigure(after, of) - storedFigure(after, less),
                      BVRDATA.path());

        QByteArrayList decisive = {"PK_CLIENT", "YEAR", "MONTH"};
        for (const auto& [field, amount] : amounts)
            decisive += field;
        isAsSeen =
            !before.isDeleted() && std::ranges::all_of(decisive, [&](const QByteArray& name) {
                return tables::sameValue(before, seen, BVRDATA.field(name));
            });
        if (isAsSeen) unit.change(BVRDATA, before, after);
    });
    return isAsSeen ? written : tables::Written::ChangedMeanwhile;
}

Money storedFigure(const Record& row, QByteArrayView name) {
    const Field* field = figureField(row, name);
    return field && row.isReadable(*field) ? row.money(*field) : Money();
}

bool holdsData(const Record& row) {
    return !storedFigure(row, "STK_EQU").isZero() ||
           std::ranges::any_of(brevantFigures(), [&](const BrevantFigure& figure) {
               return !storedFigure(row, figure.field).isZero();
           });
}

}  // namespace exchange
