// A small window that says or asks something and is left by one of its buttons: all messages and
// questions of the program look like this. Closing it, or Esc, is its Cancel, or its only button; a
// choice between Yes and No has to be made.
//
// A quick typist is keys ahead of the screen. Her answer to a question that she knows counts, though it was typed
// before there was a question. What belongs to her text answers nothing, and closes no message unread.
#pragma once

#include <QDialog>
#include <optional>
#include <vector>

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
    bool isKnown() const;
    bool isExpected(const QKeyEvent& key) const;
    bool isOfBelow(const QKeyEvent& key) const;
    bool isForBelow(const QKeyEvent& key) const;
    bool isMeant(const QKeyEvent& key) const;
    void answerUnlessTextFollows(QPushButton* push, bool isByAccessKey);
    bool isAnswer(const QPushButton& push) const;
    void answerByLetter(QPushButton* push);

    QVBoxLayout* content_;
    std::vector<std::pair<core::Button, QPushButton*>> buttons_;
    // By the time at which keys are typed.
    quint64 raisedAt_ = 0, seenFrom_ = 0;
    quint64 latestAt_ = 0, beforeAt_ = 0;  // the latest key, and the one before
    bool isRaisedByText_ = false;
    std::optional<quint64> textUntil_;
    bool isFirst_ = false;  // the latest key
    core::Button pressed_;
};

}  // namespace classes
