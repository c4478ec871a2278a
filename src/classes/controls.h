// The controls that screens are made of.
#pragma once

#include <QCheckBox>
#include <QFrame>
#include <QLabel>
#include <QPushButton>

#include "classes/a_combobox.h"
#include "classes/a_textbox.h"
#include "classes/pick_lists.h"

namespace classes {

class a_commandbutton : public QPushButton {
    Q_OBJECT

   public:
    a_commandbutton(const char* name, const QString& caption);

   protected:
    QSize sizeHint() const override;
    void keyPressEvent(QKeyEvent* event) override;
};

// A small button with nothing but a picture, beside the box that it serves. A lookup button unless
// another picture is named.
class a_lookup_button : public a_commandbutton {
    Q_OBJECT

   public:
    explicit a_lookup_button(const char* name, const QString& picture = "e_lookup");

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void resizeEvent(QResizeEvent* event) override;
};

class a_checkbox : public QCheckBox, public Input {
    Q_OBJECT

   public:
    a_checkbox(const char* name, const QString& caption);

    tables::Value entry() const override { return isChecked(); }
    void setEntry(const tables::Value& value) override;
};

// A frame around controls that belong together, or nothing but their common place.
class a_container : public QFrame, public Input {
    Q_OBJECT

   public:
    explicit a_container(const char* name);
};

class a_label : public QLabel {
    Q_OBJECT

   public:
    explicit a_label(const QString& text, const char* name = "");
};

}  // namespace classes
