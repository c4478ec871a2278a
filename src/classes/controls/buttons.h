// What a person presses.
#pragma once

#include <QPushButton>
#include <functional>

namespace classes {

// For those that lead from record to record, and the digits of the calculator. All others work once: a
// key that is held down and the second click of a pair do nothing.
void allowRepeats(QAbstractButton& button);
bool mayBeRepeated(const QAbstractButton& button);

class a_commandbutton : public QPushButton {
    Q_OBJECT

   public:
    a_commandbutton(const char* name, const QString& caption);

    bool givesUp = false;  // works also while the box with the cursor holds something wrong
    const QWidget* fillsIn = nullptr;  // or only while this one does: what stands there is replaced

   protected:
    QSize sizeHint() const override;
    void keyPressEvent(QKeyEvent* event) override;
};

// The Cancel of every dialog; screens get theirs from a_form::dialogButtons.
a_commandbutton* cancelButton(QObject* dialog, const std::function<void()>& giveUp);

// A small button with nothing but a picture, beside the box that it serves. A lookup button unless
// another picture is named.
class a_lookup_button : public a_commandbutton {
    Q_OBJECT

   public:
    explicit a_lookup_button(const char* name, const QString& picture = "e_lookup");

    // Tab and Enter pass it by; F4 in the box presses it.
    void serve(QWidget& box);

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void resizeEvent(QResizeEvent* event) override;
};

// "...", beside the box that shows a file, a folder or a printer: opens the system's chooser.
class a_dots_button : public a_commandbutton {
    Q_OBJECT

   public:
    explicit a_dots_button(const char* name, const QString& caption = "...");

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
};

// A text that leads somewhere: to a page of the maker's, or to another screen.
class a_hyperlink : public a_commandbutton {
    Q_OBJECT

   public:
    a_hyperlink(const char* name, const QString& caption);

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void paintEvent(QPaintEvent* event) override;
};

// --- No screen calls this one; it belongs to the system and stays.

// A button whose caption follows from a letter.
class a_flexible_commandbutton : public a_commandbutton {
    Q_OBJECT

   public:
    explicit a_flexible_commandbutton(const char* name, const QString& button_type = "NONE");

    QString button_type;
    void change_button();  // after another type was set
};

}  // namespace classes
