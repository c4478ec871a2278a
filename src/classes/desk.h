// The middle of the main window, where screens lie one over the other. Only the uppermost one works;
// whoever owns menu and main toolbar switches them with `busy`. Where a screen is larger than the desk,
// the desk scrolls and follows the cursor.
#pragma once

#include <QMdiArea>

#include "classes/a_form.h"

namespace classes {

class Desk : public QMdiArea {
    Q_OBJECT

   public:
    explicit Desk(QWidget* parent = nullptr);
    ~Desk() override;
    static Desk& desk();  // the program's one

    // Fills the bare desk, and is out of sight while a screen is open.
    void setPanel(QWidget* panel);

    a_form* top() const { return screens_.isEmpty() ? nullptr : screens_.back(); }
    // The system ends the program: every screen closes, without a question, and a command that wants
    // to open another one is abandoned.
    void closeAll();

   signals:
    void busy(bool isBusy);  // a screen is open, or none any more
    // To this control of the screen that works. Qt tells its own `focusChanged` also to a screen that is being
    // destroyed, whose members are gone by then.
    void cursorMoved(QWidget* to);

   protected:
    void resizeEvent(QResizeEvent* event) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    friend class a_form;
    void open(a_form& screen);
    void close(a_form& screen);
    static void setWorking(a_form& screen, bool works);
    void placePanel();
    QPoint middleFor(const QWidget& window) const;
    void keepScreensInView();
    void followCursorSoon();
    void followCursor();
    // Where this key or click takes the cursor out of its box, checks and stores what stands there, and runs its
    // `changed`. True: the event goes no further, since the value is wrong or what was pressed has gone.
    bool storeBefore(QObject& receiver, const QEvent& event);

    QPointer<QWidget> panel_;
    QList<a_form*> screens_;
    QSize room_;  // for which the screens were placed
    bool isClosed_ = false;
};

}  // namespace classes
