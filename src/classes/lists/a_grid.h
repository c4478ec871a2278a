// A list from which a person chooses a row. The whole row is marked, also while the cursor is in the
// search box beside it.
#pragma once

#include <QTableView>
#include <functional>
#include <map>
#include <optional>

#include "classes/controls/by_person.h"
#include "classes/controls/typed_word.h"

namespace classes {

class a_grid : public QTableView {
    Q_OBJECT

   public:
    explicit a_grid(const char* name);

    // What a model answers for a column's caption: how many characters its texts have room for.
    static constexpr int CharactersRole = Qt::UserRole;
    static constexpr int NameRole =
        Qt::UserRole + 1;  // and under which name screens know the column

    void setModel(QAbstractItemModel* model) override;
    void showSorted(int column);  // its caption becomes bold
    int currentRow() const { return currentIndex().row(); }
    void goToRow(int row);
    // Until a person chooses a row. For when the marked one has left the list by no choice of his: the next command
    // would take the row that came in its place.
    void markNone();
    void takeTo(int row);  // a person, who has typed elsewhere what he looks for

    void setLines(int lines);           // of text in each row; one unless said
    void setRuled(bool isRuled);        // with lines between its cells; they are unless said
    void setGrowingColumn(int column);  // takes the room that is left; the last one unless said

    // A person may move columns, and the first one stays in sight when the others are scrolled.
    void setMovableColumns();
    struct Place {
        int position;  // from 1, the leftmost
        int width;     // in pixels, while the screen has its design size
    };
    Place placeOf(int column) const;
    void place(int column, Place place);

    // Rows that stand out. A colour that is not given is the ordinary one.
    struct Colours {
        QColor ground = {}, text = {};
    };
    std::function<Colours(int row)> colours;

    // A key in the cell with the cursor. True: it has done its work, and means nothing else.
    std::function<bool(int column, const QKeyEvent& key)> keyPressed;

    // Typing leads to the row that begins so: in what the list is sorted by, or else in its first column,
    // wherever in the row the person has clicked.
    void keyboardSearch(const QString& typed) override;

    // The first column stays where it is while the others are scrolled: which one lies over them now?
    int columnInFront() const;  // -1: none
    QModelIndex indexAt(const QPoint& point) const override;
    QRect visualRect(const QModelIndex& index) const override;
    void scrollTo(const QModelIndex& index, ScrollHint hint = EnsureVisible) override;

   signals:
    // By key or click, or by goToRow(). Where a person has gone to a row that can't be read, he is told, and the
    // list goes back.
    void rowChanged(int row);
    void rowChosen(int row);  // double click, or Enter
    void headerClicked(int column);
    void cellClicked(int row, int column, Qt::KeyboardModifiers keys);
    void menuWanted(int row, int column, const QPoint& where);  // the right button, or the menu key

   protected:
    friend class CellPainter;
    // Columns that show something other than a text.
    using Paint = std::function<void(QPainter&, const QStyleOptionViewItem&, const QModelIndex&)>;
    std::map<int, Paint> painted;

    virtual void click(const QModelIndex&) {}  // what a cell does; cellClicked() follows
    virtual int naturalWidth(int column) const;
    virtual int firstText() const { return 0; }  // the column
    void endWord() { sought_ = {}; }             // what is typed next seeks another row
    void letGo() { isPressed_ = false; }         // the mouse button comes up without a click

    QSize sizeHint() const override;
    bool event(QEvent* event) override;
    bool viewportEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void changeEvent(QEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

    void scrollContentsBy(int dx, int dy) override;
    void paintEvent(QPaintEvent* event) override;

   private:
    bool handle(const std::function<bool()>& personsAct);
    void fitFont();
    void paintFront(QPainter& painter);
    void paintLines(QPainter& painter);
    int cutRow() const;
    bool takesWhatIsLeft(int column) const;
    int rowBeginningWith(const QString& word) const;  // -1: there is none

    ByPerson byPerson_{*this};
    std::optional<int> wayBack_;  // the row before, where one can't be read
    bool isPressed_ = false;
    TypedWord sought_;
    int character_ = 0;  // the width for which the columns were made
    int lines_ = 1;
    bool firstStays_ = false;
    bool isRuled_ = true;
    Qt::KeyboardModifiers keys_;  // at the click
};

}  // namespace classes
