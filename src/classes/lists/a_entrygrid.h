// A grid that a person fills in, cell by cell, over rows in memory.
//
//     grdEntry = new a_entrygrid("grdEntry", lines, {{"ACNO", "Account No"},
//                                                    {"ACNA", "Account Name"},
//                                                    {"AMT", "Amount"}});
//     txtACNO = new a_textbox("txtACNO");
//     txtACNO->setAccountNumbers();
//     grdEntry->enter("ACNO", txtACNO).valid = [this](LeftBy by) { return isAccount(by); };
//     grdEntry->enter("AMT", new a_numberbox("txtAMT")).left = [this](LeftBy) { showTotals(); };
//
// Tab and Enter lead from cell to cell and over the others, at the end to the next row, and behind the
// last row out of the grid; the arrows and pages lead up and down. Whoever leaves a cell has its value
// checked, and stored in the row, before anything else happens. Esc takes back what was typed in it; where
// that is nothing, the screen has the key. What is typed while the cursor is in no cell does nothing.
//
// The functions given here may change the rows, add and remove some, and set the cursor; the grid then
// shows it. The rows have the one with the cursor as their current one. Who changes them at another
// time calls refresh().
#pragma once

#include <QKeySequence>

#include "classes/controls/a_textbox.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"

namespace classes {

class a_entrygrid : public a_grid, public Input {
    Q_OBJECT

   public:
    a_entrygrid(const char* name, tables::RowList& rows, std::vector<ShownRows::Column> columns);

    struct Cell {
        std::function<void()> entered = {};      // may put a proposal into the box
        std::function<bool(LeftBy)> valid = {};  // false: the cursor stays. Has said why
        std::function<void(LeftBy)> left = {};   // its value stands in the row
        bool enterGoesDown = false;              // in its column, not on to the next cell
        a_textbox* box = nullptr;
    };
    // The column is filled in with this box.
    Cell& enter(const char* column, a_textbox* box);
    // It has a box to tick in every row; the space bar ticks it, too.
    void tick(const char* column);
    // It has a button in every row, which works on the current one. Tab passes over it; the key
    // presses it.
    void addButton(const char* column, const QString& picture, const QString& tip,
                   const QKeySequence& key, std::function<void()> press);

    // The cursor goes there; without a column to the first that can be filled in.
    void go(int row, const char* column = "");
    void refresh();
    void toggle(int row);  // its tick, as if the person had clicked it
    // What stood in the cell when the cursor came.
    const tables::Value& before() const { return before_; }

    // Rows can be looked at only. Screens that add and edit records switch it with their fields.
    void setReadOnly(bool readOnly);
    bool isReadOnly() const { return isReadOnly_; }

    // Has the person changed anything since it was last switched? The cell with the cursor counts.
    bool isTyped() const;
    void countAsTyped();  // what a button in a row has changed, for one

    // A click below the rows, or, where there are none, a double click or Enter. Goes to the line that is to be
    // filled in now. Without one the cursor is in no cell then.
    std::function<void()> lineWanted = {};

    int rowsInSight = 10;  // at the design size

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    int naturalWidth(int column) const override;
    int firstText() const override { return ticked_ == 0 ? 1 : 0; }
    void keyboardSearch(const QString& typed) override;
    void click(const QModelIndex& index) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    bool focusNextPrevChild(bool next) override;
    bool eventFilter(QObject* box, QEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;
    void updateGeometries() override;
    void initViewItemOption(QStyleOptionViewItem* option) const override;

   private:
    struct Button {
        QKeySequence key;
        std::function<void()> press;
    };

    void fitColumns();
    int columnOf(QByteArrayView name) const;
    bool isFilledIn() const { return !isReadOnly_ && !cells_.empty() && model()->rowCount() > 0; }
    int firstCell() const;   // from the left
    a_textbox* box() const;  // of the cell with the cursor; null: it is in none
    void put(int row, int column);
    void enterRow(int row);  // in the column where the cursor was last
    void leaveCells();       // the grid itself has the cursor then
    bool leaveCell(LeftBy by);
    bool leaveBox();  // by an arrow, or a button's key
    void press(const Button& button);
    bool step(bool forward);
    void pressInCell(QKeyEvent* key);
    bool pressByKey(const QKeyEvent& key);
    int rowsPassedBy(
        const QKeyEvent& key) const;  // upwards below 0; 0: it is none of those that do so
    void load();
    void placeBox();

    ShownRows* const shown_;
    std::map<int, Cell> cells_;
    std::map<int, Button> buttons_;
    int ticked_ = -1;  // the column with boxes to tick

    enum class Cursor {
        Elsewhere,  // in no cell
        InCell,     // whose box may hold what its row doesn't have yet
        Leaving,    // the same, and is being checked
        Left        // its value stands in the row, and the key or click at hand leads on
    };
    Cursor cursor_ = Cursor::Elsewhere;
    int column_ = -1;  // of the cell where it is, or was last
    tables::Value before_;
    tables::Value untouched_;  // what the box holds while the person has typed nothing
    bool isReadOnly_ = false;
    bool isTyped_ = false;
};

}  // namespace classes
