#include "superseded/listing/listed_chart.h"

#include "core/client/selected_client.h"
#include "tables/cursor.h"

namespace superseded {

tables::RecordNumber accountWithKey(const tables::Table& COA, int PK) {
    tables::Cursor account(COA, "PK");
    return PK > 0 && account.seek(tables::valueOf(PK)) ? account.number() : 0;
}

ListedChart::ListedChart(const tables::Table& chart)
    : RecordList(chart, {{"ACNO", "Account Number",
                          [this](const tables::Record& account) {
                              return account.text(
                                  COA.field(choices_.groupSet() ? choices_.sortField() : "ACNO"));
                          }},
                         {"ACNA", "Account Name"},
                         {"ACTYPE", "Account Type"},
                         {"SETUP", "Setup"}}),
      COA(chart) {}

void ListedChart::list(const ListingChoices& choices) {
    auto order =
        std::make_shared<tables::Order>(COA, choices.listingOrder(COA), choices.filter(COA));
    choices_ = choices;
    setOrder(std::move(order));
}

int ListedChart::sortingColumn() const {
    if (choices_.gnAL_SortBy == ListingChoices::ByType) return 2;
    return choices_.gnAL_SortBy == ListingChoices::BySetup ? 3 : 0;
}

QVariant ListedChart::headerData(int section, Qt::Orientation orientation, int role) const {
    const int set = choices_.groupSet();
    if (set && section == 0 && orientation == Qt::Horizontal && role == Qt::DisplayRole)
        return core::selectedClient().gcGPrompt[set].trimmed();
    return RecordList::headerData(section, orientation, role);
}

}  // namespace superseded
