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

Payees::Payees() : path_(core::settings().gcSysFiles + "ZRV_AC.DBF") {
    const tables::NoQuestions quiet;
    try {
        if (!core::exists(path_)) return;
        if (const Table store = openStore(path_, true)) readNewRows(store);
    } catch (const tables::TableError&) {
        forget();
    }
}

void Payees::forget() {
    payees_.clear();
    rowsRead_ = 0;
}

// Where the system folder is that of all users, others add to it.
void Payees::readNewRows(const Table& store) {
    const tables::RecordNumber count = store.recordCount();
    if (count < rowsRead_) forget();
    if (count == rowsRead_) return;
    const tables::Field &SOURCE = store.field("SOURCE"), &TEXT = store.field("TEXT"),
                        &USED = store.field("USED");
    std::vector<std::pair<qint64, Payee>> added;
    tables::Cursor row(store);
    if (rowsRead_) row.goTo(rowsRead_);
    while (row.next() && row.number() <= count) {
        if (row.text(SOURCE) != PayeeSource) continue;
        const QDateTime used = row.record().time(USED);
        const QString text = row.text(TEXT);
        added.push_back(
            {used.isValid() ? used.toSecsSinceEpoch() : 0, {payeeKey(text), text, row.number()}});
    }
    std::ranges::stable_sort(added, {}, &decltype(added)::value_type::first);
    for (auto& [used, payee] : added)
        payees_.push_back(std::move(payee));
    rowsRead_ = count;
}

QStringList Payees::offers(const QString& beginning, int most) const {
    QStringList offers;
    if (beginning.trimmed().isEmpty()) return offers;
    const QString sought = beginning.toCaseFolded();
    for (auto payee = payees_.rbegin(); payee != payees_.rend() && offers.size() < most; ++payee)
        if (payee->key.startsWith(sought) && !offers.contains(payee->TEXT, Qt::CaseInsensitive))
            offers += payee->TEXT;
    return offers;
}

void Payees::remember(const QString& PAYEE) {
    if (PAYEE.trimmed().isEmpty()) return;
    const tables::NoQuestions quiet;
    try {
        if (!core::exists(path_)) tables::createTable(path_, *storeLayout());
        if (const Table store = openStore(path_, false)) write(store, PAYEE.trimmed());
    } catch (const tables::TableError&) {
    }
}

void Payees::write(const Table& store, const QString& TEXT) {
    const QString key = payeeKey(TEXT);
    const auto find = [&] {
        readNewRows(store);
        return std::ranges::find(payees_, key, &Payee::key);
    };
    auto known = find();
    if (known != payees_.end()) {
        const Record row = store.record(known->record);
        if (row.isDeleted() || payeeKey(row.text(store.field("TEXT"))) != key) {
            forget();  // it is another table by now
            known = find();
        }
    }
    const bool isNew = known == payees_.end();
    const Record before = isNew ? store.newRecord() : store.record(known->record);
    Record row = before;
    row.set(store.field("SOURCE"), PayeeSource);
    row.set(store.field("TEXT"), TEXT);
    row.set(store.field("USED"), core::now());
    tables::Unit::run(
        store,
        [&](tables::Unit& unit) {
            isNew ? void(unit.append(store, row)) : unit.change(store, before, row);
        },
        tables::Flush::Later);
    if (isNew) return readNewRows(store);
    known->TEXT = TEXT;
    std::rotate(known, known + 1, payees_.end());
}

}  // namespace transactions
