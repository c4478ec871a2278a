// A small window that says or asks something and is left by one of its buttons: all messages and
// questions of the program look like this. Closing it, or Esc, is its Cancel, or its only button; a
// choice between Yes and No has to be made.
#pragma once

#include <QDialog>
#include <vector>

#include "classes/messages/answer_keys.h"
#include "core/asking.h"

class QPushButton;
class QVBoxLayout;

namespace classes {

class Box : public QDialog {
    Q_OBJECT

   public:
    struct Look {
        QString title;
        QString text;  // shown as it is, and can be copied
        core::Icon icon = core::Icon::None;
        std::vector<core::Button> buttons = {core::Button::Ok};
    };
    Box(QWidget* parent, const Look& look);

    void prefer(core::Button button);  // Enter presses it; the first one unless said
    void addField(QWidget* field);     // below the text; begins with the focus
    void press(core::Button button);
    core::Button pressed() const { return pressed_; }

   protected:
    void keyPressEvent(QKeyEvent* event) override;
    bool eventFilter(QObject* button, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

   private:
    QPushButton* makeButton(core::Button button);
    bool mustBeAnswered() const;
    QPushButton* named(const QKeyEvent& key) const;
    bool isOfBelow(const QKeyEvent& key) const;
    bool takes(const QKeyEvent& key, QPushButton* withCursor);
    void answerUnlessTextFollows(QPushButton* push);

    QVBoxLayout* content_;
    std::vector<std::pair<core::Button, QPushButton*>> buttons_;
    AnswerKeys keys_;
    core::Button pressed_;
};

}  // namespace classes
