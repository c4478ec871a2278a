// The line below a grid in which boxes show the totals of its columns. Each stands right below its
// column, however wide the columns are.
//
//     auto* totals = new ColumnTotals(*grdEntries, "Totals");
//     txtDebits = totals->add(2, "txtDebits");
#pragma once

#include "classes/controls.h"
#include "classes/lists/a_grid.h"

namespace classes {

class ColumnTotals : public QWidget {
    Q_OBJECT

   public:
    // The caption ends where the first box begins.
    ColumnTotals(a_grid& grid, const QString& caption);

    void setCaption(const QString& caption) { caption_->setText(caption); }
    a_numberbox* add(int column, const char* name, const char* mask = a_numberbox::Total);

   protected:
    QSize sizeHint() const override;
    void resizeEvent(QResizeEvent*) override { placeBoxes(); }
    void showEvent(QShowEvent*) override { placeBoxes(); }

   private:
    void placeBoxes();

    a_grid& grid_;
    a_label* const caption_;
    std::map<int, a_numberbox*> boxes_;
};

}  // namespace classes
