// The list of closing accounts with its total and its buttons, as Client Information has it on a page and
// ACCLOSE_ALLOCATIONS in a window.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"
#include "clientfiles/information/allocations.h"

namespace clientfiles {

class AllocationList : public classes::a_container {
    Q_OBJECT

   public:
    AllocationList(Allocations allocations, const char* order);  // of the rows: "PCT DESC"

    void upd_allocations(
        const Allocation& current = {});  // reads them again, and stands on this one
    bool isEmptyOrWhole() const;          // has no rows, or they total 100

    classes::a_commandbutton* const cmdAdd;

   private:
    bool hasRows(const char* otherwise) const;
    Allocation current() const;
    // In the dialog, which begins with this; then the list is read again, and stands on what was typed.
    using Write = std::function<bool(const Allocation& typed)>;
    void change(const Allocation& begins, const Write& write);
    void showAfter(bool isWritten, const Allocation& current);
    int rowOf(const Allocation& allocation) const;  // 0: it is gone
    void add();
    void edit();
    void remove();
    void print();

    Allocations allocations_;
    const char* const order_;
    tables::RowList ALLOCATIONS;
    classes::ShownRows* shown_;
    classes::a_grid* const grdAllocations;
    classes::a_numberbox* const txtTotal;
};

}  // namespace clientfiles
