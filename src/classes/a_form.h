// A screen. It lies on the main window's desk and works until it is closed; the screen from which it
// was opened waits, and so do the menu and the main toolbar.
//
//     file_groups groups("G1");
//     groups.run();
//     if (groups.isChosen) ...
//
// A screen's constructor places its controls with ordinary layouts, each named as in the code. A screen
// that finds that it has nothing to show releases itself there, and run() comes back at once.
#pragma once

#include <QPointer>
#include <QWidget>
#include <memory>

#include "classes/controls.h"
#include "classes/loop.h"
#include "classes/resizer.h"

namespace classes {

class a_toolbar;
class Buttons;
class Desk;

class a_form : public QWidget {
    Q_OBJECT

   public:
    a_form(const char* name, const QString& caption);
    ~a_form() override;

    // Comes back when the screen has closed. What a handler throws comes out here.
    void run();
    void release();  // closes it, also from within the click of one of its buttons
    bool isReleased() const { return isReleased_; }

    // While one lives, the screen is hidden with its toolbar, and its box with the cursor is remembered:
    // another screen takes its place.
    class Hidden {
       public:
        explicit Hidden(a_form& form);
        ~Hidden();

       private:
        a_form& form_;
        QPointer<QWidget> focus_;
    };

    // Checks and stores what stands in the box with the cursor. False: it was refused.
    bool write_buffer(LeftBy by = LeftBy::Other);

    // Runs what reads tables while something is typed: that they can't be read is no reason to lose it.
    // False: it could not, and has said so. Controls run their `changed` within it themselves.
    bool tryTo(const std::function<void()>& work);

   protected:
    // Where Enter leads. It passes the buttons on its way, which the next Enter would press, and ends at
    // those behind the last field.
    void toNextField();

    // What was typed in the box with the cursor goes again. False: nothing was.
    bool takeBack();

    // The buttons of a dialog, and Cancel behind them. Cancel runs giveUp(), also while
    // the box with the cursor holds something wrong.
    Buttons* dialogButtons(std::initializer_list<QWidget*> beforeCancel);
    a_commandbutton* cmdCancel = nullptr;  // from then on

    bool allow_resize = true;            // false: always at its design size
    bool hasCloseBox = true;             // false: only its buttons close it, no key
    std::unique_ptr<a_toolbar> toolbar;  // docked in the main window while the screen is open

    virtual void shown() {}                    // for the first time
    virtual void Activate() {}                 // whenever it comes to the front
    virtual void QueryUnload() { release(); }  // its close box, or Esc
    virtual void giveUp() { QueryUnload(); }   // its Cancel
    // Esc is the screen's own Cancel.
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

   private:
    friend class Desk;
    friend class DeskWindow;

    std::unique_ptr<Resizer> resizer_;
    Loop* loop_ = nullptr;
    bool isReleased_ = false;
};

}  // namespace classes
