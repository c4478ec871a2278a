// The middle of the main window, where screens lie one over the other. Only the uppermost one works;
// whoever owns menu and main toolbar switches them with `busy`.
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

    // Lies on the bare desk, below all screens, and fills it.
    void setPanel(QWidget* panel);

    a_form* top() const { return screens_.isEmpty() ? nullptr : screens_.back(); }
    // The system ends the program: every screen closes, without a question, and a command that wants
    // to open another one is abandoned.
    void closeAll();

   signals:
    void busy(bool isBusy);  // a screen is open, or none any more

   protected:
    void resizeEvent(QResizeEvent* event) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    friend class a_form;
    void open(a_form& screen);
    void close(a_form& screen);
    static void setWorking(a_form& screen, bool works);
    // The box with the cursor does not let it go: its value is wrong.
    bool refuses(const QObject& receiver, const QEvent& event) const;

    QPointer<QWidget> panel_;
    QList<a_form*> screens_;
    bool isClosed_ = false;
};

}  // namespace classes
