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
                payees_.push_back({row.text(TEXT), row.record().time(USED)});
        std::ranges::stable_sort(payees_, std::ranges::greater(), &Payee::USED);
    } catch (const tables::TableError&) {
        payees_.clear();
    }
}

QStringList Payees::offers(const QString& beginning, int most) const {
    QStringList offers;
    if (beginning.trimmed().isEmpty()) return offers;
    for (auto payee = payees_.begin(); payee != payees_.end() && offers.size() < most; ++payee)
        if (payee->TEXT.startsWith(beginning, Qt::CaseInsensitive) &&
            !offers.contains(payee->TEXT, Qt::CaseInsensitive))
            offers += payee->TEXT;
    return offers;
}

void Payees::remember(const QString& PAYEE) {
    const QString typed = PAYEE.trimmed();
    if (typed.isEmpty()) return;
    const tables::NoQuestions quiet;
    try {
        if (!core::exists(storePath())) tables::createTable(storePath(), *storeLayout());
        const Table store = openStore(storePath(), false);
        if (!store) return;
        const tables::Field &SOURCE = store.field("SOURCE"), &TEXT = store.field("TEXT");
        tables::Cursor known(store);
        known.setFilter([&](const Record& row) {
            return row.text(SOURCE) == PayeeSource &&
                   row.text(TEXT).compare(typed, Qt::CaseInsensitive) == 0;
        });
        const bool isKnown = known.first();
        const Record before = isKnown ? known.record() : store.newRecord();
        Record row = before;
        row.set(SOURCE, PayeeSource);
        row.set(TEXT, typed);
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
