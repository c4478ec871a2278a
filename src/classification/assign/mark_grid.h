// The grid in which accounts are marked: by their box, a double click or the space bar, and with Shift
// in ranges. Marked rows are pale yellow.
#pragma once

#include "classes/lists/a_entrygrid.h"
#include "classification/assign/marked_accounts.h"

namespace classification {

class MarkGrid : public classes::a_entrygrid {
    Q_OBJECT

   public:
    // The last column is SEL_AC.
    MarkGrid(MarkedAccounts& accounts, std::vector<classes::ShownRows::Column> columns);

    void showAccounts();  // after their rows or marks were changed

   private:
    void initViewItemOption(QStyleOptionViewItem* option) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void shift_click(Qt::KeyboardModifiers keys);

    MarkedAccounts& accounts_;
};

}  // namespace classification
