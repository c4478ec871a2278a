// A list in which a person looks for a record: the search box, the columns that can sort it, and the
// grid.
#pragma once

#include "classes/a_grid.h"
#include "classes/a_searchbox.h"
#include "classes/controls.h"
#include "classes/record_list.h"

namespace classes {

class ListView : public a_container {
    Q_OBJECT

   public:
    // The first `sortable` columns can sort it. With a single one there is nothing to choose.
    ListView(RecordList& records, int sortable);

    void sortBy(int column);  // the current record stays

    tables::RecordNumber currentrecord() const {
        return records_.numberAt(grdLookUp->currentRow());
    }
    bool goTo(tables::RecordNumber number);  // false: it is not in the list

    a_searchbox* const txtSearch;
    a_grid* const grdLookUp;

   signals:
    void moved(tables::RecordNumber to);  // by a person or the program
    void found();                         // Enter, and the current record is what was searched
    void chosen();                        // a double click, or Enter in the grid

   private:
    RecordList& records_;
    const int sortable_;
    a_optiongroup* opgSortBy_ = nullptr;
};

}  // namespace classes
