// The rows of the account listing (ALIST). Sorted by a set of groups, they show its code in the place of
// the account's number.
#pragma once

#include "classes/lists/record_list.h"
#include "superseded/listing/listing_choices.h"

namespace superseded {

// The account that has this key (PK); 0 when none has.
tables::RecordNumber accountWithKey(const tables::Table& COA, int PK);

class ListedChart : public classes::RecordList {
    Q_OBJECT

   public:
    explicit ListedChart(const tables::Table& COA);

    void list(const ListingChoices& choices);  // the chart as it is stored now
    int sortingColumn() const;

    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

   private:
    const tables::Table COA;
    ListingChoices choices_;
};

}  // namespace superseded
