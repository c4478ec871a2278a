#include "transactions/cash/payees.h"

#include "core/clock.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace transactions {

using tables::Record;
using tables::Table;

namespace {

const QString PayeeSource = "PAYEE";

QString storePath() { return core::settings().gcSysFiles + "ZRV_AC.DBF"; }

auto storeLayout() { return tables::Layout::parse("SOURCE C(20), TEXT C(40), USED T"); }

QString payeeKey(const QString& text) { return text.trimmed().toCaseFolded(); }

// No table when it is none that can be relied on.
Table openStore(const QString& path, bool readOnly) {
    const Table store(path, {.readOnly = readOnly, .ask = false});
    const auto isLike = [](const tables::Field& a, const tables::Field& b) {
        return a.name == b.name && a.type == b.type && a.width == b.width;
    };
    const bool isOurs =
        std::ranges::equal(store.layout().fields(), storeLayout()->fields(), isLike);
    return isOurs && store.isWhole() ? store : Table();
}

}  // namespace

void Payees::read() {
    payees_.clear();
    const tables::NoQuestions quiet;
    try {
        const Table store = core::exists(storePath()) ? openStore(storePath(), true) : Table();
        if (!store) return;
        const tables::Field &SOURCE = store.field("SOURCE"), &TEXT = store.field("TEXT"),
                            &USED = store.field("USED");
        for (tables::Cursor row(store); row.next();)
            if (row.text(SOURCE) == PayeeSource)
                payees_.push_back({payeeKey(row.text(TEXT)), row.text(TEXT), row.number(),
                                   row.record().time(USED)});
        std::ranges::stable_sort(payees_, std::ranges::greater(), &Payee::USED);
    } catch (const tables::TableError&) {
        payees_.clear();
    }
}

QStringList Payees::offers(const QString& beginning, int most) const {
    QStringList offers;
    if (beginning.trimmed().isEmpty()) return offers;
    const QString sought = beginning.toCaseFolded();
    for (auto payee = payees_.begin(); payee != payees_.end() && offers.size() < most; ++payee)
        if (payee->key.startsWith(sought) && !offers.contains(payee->TEXT, Qt::CaseInsensitive))
            offers += payee->TEXT;
    return offers;
}

void Payees::remember(const QString& PAYEE) const {
    const QString TEXT = PAYEE.trimmed();
    if (TEXT.isEmpty()) return;
    const tables::NoQuestions quiet;
    try {
        if (!core::exists(storePath())) tables::createTable(storePath(), *storeLayout());
        const Table store = openStore(storePath(), false);
        if (!store) return;
        const auto known = std::ranges::find(payees_, payeeKey(TEXT), &Payee::key);
        // Others may have made the table anew since it was read.
        const bool isKnown =
            known != payees_.end() && known->record <= store.recordCount() &&
            payeeKey(store.record(known->record).text(store.field("TEXT"))) == known->key;
        const Record before = isKnown ? store.record(known->record) : store.newRecord();
        Record row = before;
        row.set(store.field("SOURCE"), PayeeSource);
        row.set(store.field("TEXT"), TEXT);
        row.set(store.field("USED"), core::now());
        tables::Unit::run(
            store,
            [&](tables::Unit& unit) {
                isKnown ? unit.change(store, before, row) : void(unit.append(store, row));
            },
            tables::Flush::Later);
    } catch (const tables::TableError&) {
    }
}

}  // namespace transactions
