#include "superseded/lookup/transactions_lookup_acno_je_v3.h"

#include <QCoreApplication>
#include <QKeyEvent>

#include "core/client/selected_client.h"
#include "lookups/accounts.h"

namespace superseded {

using namespace classes;

namespace {

// Stands in the search box for a key that has no character to show. No row begins with it.
constexpr QChar ControlCharacter = u'\u25A1';

std::vector<RecordList::Column> columnsFor(const tables::Table& table, const LookupCall& call) {
    std::vector<RecordList::Column> columns;
    for (const LookupCall::Column& column : call.columns)
        columns.push_back({column.lcLUI, column.lcGH,
                           [shown = table.field(column.lcGC)](const tables::Record& row) {
                               return shownText(row, shown);
                           },
                           column.lnLUFL});
    return columns;
}

}  // namespace

LookupCall LookupCall::forAccounts(const QString& lcDV1) {
    return {lookups::AccountsLookup,
            {{{"ACNO", core::selectedClient().gnACLEN, "Account Number", "ACNO", "ACNO"},
              {"ACNA", 40, "Account Name", "ACNA", "ACNA"}}},
            lcDV1,
            "ACNA"};
}

transactions_lookup_acno_je_v3::transactions_lookup_acno_je_v3(const tables::Table& LU_DATA,
                                                               const LookupCall& call)
    : LOOKUP(call.lcCap, LU_DATA, columnsFor(LU_DATA, call)), LU_DATA(LU_DATA), call_(call) {
    setObjectName("TRANSACTIONS_LOOKUP_ACNO_JE");
    list_->txtSearch->installEventFilter(this);
    disconnect(list_, &ListView::found, this, nullptr);
    connect(list_->txtSearch, &a_searchbox::entered, this,
            [this](const tables::Value& sought) { selectIfItBegins(std::get<QString>(sought)); });
    list_->grdLookUp->keyPressed = [](int, const QKeyEvent& key) {
        return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    };
    // It is sought as it is, among keys in capitals.
    if (call.lcDV1 == call.lcDV1.toUpper()) startWith(call.lcDV1);
}

QString transactions_lookup_acno_je_v3::textIn(tables::RecordNumber number,
                                               const QByteArray& field) const {
    return number ? shownText(LU_DATA.record(number), LU_DATA.field(field)) : QString();
}

std::optional<LOOKUP::Account> transactions_lookup_acno_je_v3::chosen() const {
    const QString first = textIn(record, call_.columns[0].lcLUF);
    if (first.trimmed().isEmpty()) return {};
    return Account(first, textIn(record, call_.lcDV2));
}

void transactions_lookup_acno_je_v3::selectIfItBegins(const QString& sought) {
    const QByteArray& index_field = call_.columns[std::size_t(rows_->sortedBy())].lcLUF;
    if (textIn(list_->currentrecord(), index_field).startsWith(sought)) cmdSelect_->click();
}

bool transactions_lookup_acno_je_v3::eventFilter(QObject* searchBox, QEvent* event) {
    if (event->type() != QEvent::KeyPress) return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    const bool moves = key >= Qt::Key_Home && key <= Qt::Key_PageDown;  // the arrows among them
    if (!moves && key != Qt::Key_Tab && key != Qt::Key_Backtab && key != Qt::Key_Insert)
        return false;
    QKeyEvent typed(QEvent::KeyPress, Qt::Key_unknown, Qt::NoModifier, ControlCharacter);
    QCoreApplication::sendEvent(searchBox, &typed);
    return true;
}

// Esc closes it from the search box only.
void transactions_lookup_acno_je_v3::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape) LOOKUP::keyPressEvent(event);
}

}  // namespace superseded
