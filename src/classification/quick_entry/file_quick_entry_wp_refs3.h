// The workpaper references of all accounts and books, typed into one grid. Each is written as its cell is
// left.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/a_entrygrid.h"
#include "tables/table.h"

namespace classification {

class FILE_QUICK_ENTRY_WP_REFS3 : public classes::a_form {
    Q_OBJECT

   public:
    FILE_QUICK_ENTRY_WP_REFS3();

   private:
    void shown() override { grdAccounts->go(0); }
    void QueryUnload() override;
    bool write(int book, classes::a_textbox& box);

    const tables::Table COA;
    tables::RowList accounts_;
    classes::a_entrygrid* const grdAccounts;
};

}  // namespace classification
