// Drop-down lists. A person picks a row and cannot type.
#pragma once

#include <QComboBox>
#include <QStringList>
#include <optional>

#include "classes/controls/input.h"
#include "classes/controls/typed_word.h"

namespace classes {

class a_combobox : public QComboBox, public Input {
    Q_OBJECT

   public:
    explicit a_combobox(const char* name, const QStringList& texts = {});

    // A row stands for its text, for a code, or for a number.
    void add(const QString& text) { addItem(text); }
    void add(const QString& text, const QString& code) { addItem(text, code); }
    void add(const QString& text, int id) { addItem(text, id); }
    // In two columns. The closed box shows the first one.
    void addColumns(const QString& first, const QString& second, const QString& code);

    int id() const { return currentData().toInt(); }  // 0: none is chosen
    void setId(int id) { setCurrentIndex(findData(id)); }

    tables::Value entry() const override;
    void setEntry(const tables::Value& value) override;  // no such row: none is chosen

    // What a person types counts only when he leaves the box: for screens that ask something before they follow, which
    // would be in the middle of the word.
    bool takesWholeWords = false;
    bool leave(LeftBy) override;
    bool takeBack() override;

    // The open list has closed, by a choice or without one; `changed` comes afterwards. So a choice can
    // lead on, while the arrows go from row to row.
    std::function<void()> closed;

    void showPopup() override;
    void hidePopup() override;

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    bool eventFilter(QObject* list, QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void inputMethodEvent(QInputMethodEvent* event) override;

   private:
    int rowsBelow() const;
    bool isOpeningClick(const QEvent& event);
    void chooseAndGoOn(const QKeyEvent& tab);
    bool seek(const QKeyEvent& key);
    void choose(int row);
    void takeChosen();

    TypedWord typed_;
    bool isOpen_ = false;
    std::optional<QPointF> pressedAt_;  // while the mouse button is down that has opened the list
    int untouched_ = -1;                // the row when the cursor came
    int before_ = -1;                   // and when the person began to choose
    bool isChosen_ = false;             // by keys, and `changed` is still to come
};

}  // namespace classes
