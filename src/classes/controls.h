// The controls that screens are made of.
#pragma once

#include <QCheckBox>
#include <QFrame>
#include <QLabel>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QSpinBox>

#include "classes/controls/a_cntdatepicker.h"
#include "classes/controls/a_combobox.h"
#include "classes/controls/a_container.h"
#include "classes/controls/a_optiongroup.h"
#include "classes/controls/a_pageframe.h"
#include "classes/controls/a_textbox.h"
#include "classes/controls/buttons.h"
#include "classes/controls/pick_lists.h"
#include "classes/controls/typed_word.h"

namespace classes {

class a_checkbox : public QCheckBox, public Input {
    Q_OBJECT

   public:
    a_checkbox(const char* name, const QString& caption);

    tables::Value entry() const override { return isChecked(); }
    void setEntry(const tables::Value& value) override;
};

// A box for texts of several lines. Enter begins a new one, Tab leaves the box.
class a_editbox : public QPlainTextEdit, public Input {
    Q_OBJECT

   public:
    // No more than `width` characters can be entered; 0: any number. A longer text that the program
    // has set stays whole.
    explicit a_editbox(const char* name, int width = 0);

    void setText(const QString& text);

    tables::Value entry() const override { return toPlainText(); }
    void setEntry(const tables::Value& value) override;
    bool leave(LeftBy by) override;
    bool takeBack() override;

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

   private:
    const int width_;
    QString entered_;  // what the program knows of
};

// Whole numbers between two limits, which may change while it is shown. What is typed behind a point does
// not belong to them. It is not switched with the fields of a record.
class a_spinner : public QSpinBox, public Input {
    Q_OBJECT

   public:
    a_spinner(const char* name, int least, int most);

    void setValue(int number);
    void setRange(int least, int most);   // a number beyond them becomes the nearest one
    void setLimits(int least, int most);  // the same, and is there again as soon as they allow it

    tables::Value entry() const override { return tables::valueOf(value()); }
    void setEntry(const tables::Value& value) override;
    bool leave(LeftBy by) override;

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    QValidator::State validate(QString& text, int& cursor) const override;
    int valueFromText(const QString& text) const override;
    void focusInEvent(QFocusEvent* event) override;  // typing replaces the number
    void wheelEvent(QWheelEvent* event) override;

   private:
    int before_ = 0, meant_ = 0;  // the latter may lie beyond the limits
};

// A list of texts. A tip shows the whole of one that is too long.
class a_listbox : public QListWidget, public Input {
    Q_OBJECT

   public:
    explicit a_listbox(const char* name);

    void setTexts(const QStringList& texts);
    void setCurrentRow(int row);

    tables::Value entry() const override;
    void setEntry(const tables::Value& value) override;

    void keyboardSearch(const QString& typed) override;

   private:
    TypedWord sought_;
    int before_ = -1;
};

class a_label : public QLabel {
    Q_OBJECT

   public:
    explicit a_label(const QString& text, const char* name = "");

   protected:
    bool event(QEvent* event) override;
};

// The caption before a field. Its access key, after '&', leads to the field.
class a_label_right_justified : public a_label {
    Q_OBJECT

   public:
    explicit a_label_right_justified(const QString& text, QWidget* field = nullptr);
};

// A line between parts of a screen.
struct a_line : QFrame {
    a_line() { setFrameStyle(HLine | Sunken); }
};

}  // namespace classes
