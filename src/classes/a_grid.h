// A list from which a person chooses a row. The whole row is marked, also while the cursor is in the
// search box beside it.
#pragma once

#include <QTableView>

namespace classes {

class a_grid : public QTableView {
    Q_OBJECT

   public:
    explicit a_grid(const char* name);

    // What a model answers for a column's caption: how many characters its texts have room for.
    static constexpr int CharactersRole = Qt::UserRole;

    void setModel(QAbstractItemModel* model) override;
    void showSorted(int column);  // its caption becomes bold
    int currentRow() const { return currentIndex().row(); }
    void goToRow(int row);

   signals:
    void rowChanged(int row);  // by key or click, or by goToRow()
    void rowChosen(int row);   // double click, or Enter
    void headerClicked(int column);

   protected:
    QSize sizeHint() const override;
    void keyPressEvent(QKeyEvent* event) override;
    void changeEvent(QEvent* event) override;

   private:
    void fitFont();

    int character_ = 0;  // the width for which the columns were made
};

}  // namespace classes
