// The controls that screens are made of.
#pragma once

#include <QCheckBox>
#include <QComboBox>
#include <QFrame>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <functional>

namespace classes {

// How a person left a box.
enum class LeftBy { Tab, BackTab, Enter, Escape, OtherKey, Mouse };

// What a screen that adds and edits records switches on for it, and off while one only looks.
struct Input {
    virtual ~Input() = default;
    bool turn_on_off = true;
};

// A box that a person fills in. `changed` and `valid` run when he leaves it within its screen, never
// when the program sets it or another screen comes up.
class a_textbox : public QLineEdit, public Input {
    Q_OBJECT

   public:
    explicit a_textbox(const char* name, int width = 0);

    bool capitals = false;  // letters become capitals as they are typed

    // False: something is wrong, and the cursor stays. Has said so.
    std::function<bool(LeftBy)> valid;
    std::function<void()> changed;  // after it was found valid

    bool leave(LeftBy by);

   protected:
    void focusInEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

   private:
    QString entered_;
};

class a_commandbutton : public QPushButton {
    Q_OBJECT

   public:
    a_commandbutton(const char* name, const QString& caption);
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
