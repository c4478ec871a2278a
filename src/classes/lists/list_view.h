// A list in which a person looks for a record: the search box, the columns that can sort it, and the
// grid. While it is sorted by a date, a date is searched.
#pragma once

#include "classes/controls.h"
#include "classes/controls/a_searchbox.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/sorted_rows.h"

namespace classes {

class ListView : public a_container {
    Q_OBJECT

   public:
    // The first `sortable` columns can sort it. With a single one there is nothing to choose.
    ListView(SortedRows& records, int sortable);

    bool sortKeepsRecord = true;  // false: a new order begins with its first record
    int clickable;  // the headers of so many columns sort it, too; all of the sortable

    void sortBy(int column);
    void emptySearch();                // what is typed next is searched for by itself
    void setSearchEnabled(bool isOn);  // the search box and the choice of the order

    tables::RecordNumber currentrecord() const {
        return records_.numberAt(grdLookUp->currentRow());
    }
    bool goTo(tables::RecordNumber number);           // false: it is not in the list
    bool isFound(const tables::Value& sought) const;  // the current record begins so

    a_label* const lblSearch;
    a_searchbox* const txtSearch;
    a_datesearchbox* const cntDSearch;
    QWidget* searchBox() const;  // the one of them that is shown
    a_grid* const grdLookUp;

   signals:
    void moved(tables::RecordNumber to);  // by a person or the program
    void found();                         // Enter, and the current record is what was searched
    void chosen();                        // a double click, or Enter in the grid
    void cancelled();                     // Esc in the search box

   private:
    void keyPressEvent(QKeyEvent* event) override;
    bool catchUp();  // with what colleagues have saved; on the same row as before

    SortedRows& records_;
    a_cntdatepicker* const dateSearch_;  // the date with its calendar
    a_label* lblSortBy_ = nullptr;
    a_optiongroup* opgSortBy_ = nullptr;
};

}  // namespace classes
