#include "classes/messages/windows.h"

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QApplication>
#include <QCloseEvent>
#include <QDialog>
#include <QMainWindow>
#include <QScopedValueRollback>
#include <QScreen>
#include <QTest>
#include <QTextEdit>
#include <QTimer>

#include "classes/messages/box.h"
#include "core/errors.h"
#include "support/real_windows.h"

using core::Button;
using core::Buttons;

namespace {

class Windows : public testing::Test {
   protected:
    Windows() {
        window.resize(800, 600);
        window.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }

    // What a person does once the next box is there.
    void whenOpen(std::function<void(QDialog&)> act) {
        QTimer::singleShot(0, &window, [act = std::move(act)] {
            auto* box = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(box && QTest::qWaitForWindowActive(box));
            act(*box);
            if (box->isVisible()) box->reject();
        });
    }

    QMainWindow window;
    RealWindows answering{window};
};

void press(Qt::Key key) { QTest::keyClick(QApplication::activeModalWidget(), key); }

void useCloseBox(QDialog& box) {
    QCloseEvent event;
    QSpontaneKeyEvent::setSpontaneous(&event);
    qApp->notify(&box, &event);
}

TEST_F(Windows, keysAndClosingAnswerQuestions) {
    struct Case {
        Buttons buttons;
        std::optional<Button> preferred;
        Qt::Key key;
        Button answer;
    };
    const Case cases[] = {
        {Buttons::Ok, {}, Qt::Key_Return, Button::Ok},
        {Buttons::Ok, {}, Qt::Key_Escape, Button::Ok},
        {Buttons::YesNo, {}, Qt::Key_Return, Button::Yes},
        {Buttons::YesNo, Button::No, Qt::Key_Return, Button::No},
        {Buttons::OkCancel, {}, Qt::Key_Escape, Button::Cancel},
        {Buttons::YesNo, {}, Qt::Key_N, Button::No},
        {Buttons::YesNo, Button::No, Qt::Key_Y, Button::Yes},
        {Buttons::YesNoCancel, {}, Qt::Key_Escape, Button::Cancel},
        {Buttons::YesNoCancel, Button::No, Qt::Key_Return, Button::No},
    };
    for (const Case& each : cases) {
        whenOpen([&](QDialog& box) {
            press(each.key);
            EXPECT_TRUE(QTest::qWaitFor([&] { return !box.isVisible(); }));
        });
        const Button answer = answering.show({.title = "SURE?",
                                              .text = "Are you sure?",
                                              .buttons = each.buttons,
                                              .preferred = each.preferred});
        EXPECT_EQ(answer, each.answer) << int(each.buttons) << " " << each.key;
    }
}

TEST_F(Windows, yesOrNoHasToBeSaid) {
    whenOpen([](QDialog& box) {
        EXPECT_FALSE(box.windowFlags() & Qt::WindowCloseButtonHint);
        press(Qt::Key_Escape);
        useCloseBox(box);  // a window manager may offer it all the same
        for (const Qt::Key held :
             {Qt::Key_Y, Qt::Key_Return})  // since the question before this one
            QTest::simulateEvent(box.focusWidget(), true, held, {}, {}, true, 0);
        ASSERT_TRUE(box.isVisible());
        press(Qt::Key_Y);
        EXPECT_TRUE(QTest::qWaitFor([&] { return !box.isVisible(); }));
    });
    EXPECT_TRUE(answering.agree("SURE?", "Are you sure?"));

    whenOpen([](QDialog& box) {
        useCloseBox(box);
        EXPECT_FALSE(box.isVisible());
    });
    EXPECT_EQ(answering.show({.title = "SAVE?", .text = "Save?", .buttons = Buttons::YesNoCancel}),
              Button::Cancel);
}

TEST_F(Windows, whoeverTypesOnAnswersByALetterOrOnceHeHasPaused) {
    const QScopedValueRollback untilSeen(classes::Box::untilSeen, 300);
    auto* field = new QLineEdit;
    window.setCentralWidget(field);
    const struct {
        Qt::Key before;  // F5 is a command
        std::initializer_list<Qt::Key> typed;
        std::optional<Button> answer;
    } cases[] = {
        {Qt::Key_F5, {Qt::Key_Return}, Button::Yes}, {Qt::Key_F5, {Qt::Key_N}, Button::No},
        {Qt::Key_A, {Qt::Key_N}, Button::No},        {Qt::Key_A, {Qt::Key_Return}, {}},
        {Qt::Key_A, {Qt::Key_A, Qt::Key_N}, {}},
    };
    for (const auto& [before, typed, answer] : cases) {
        SCOPED_TRACE(testing::Message() << before << " " << *std::prev(typed.end()));
        QTest::keyClick(field, before);
        whenOpen([&](QDialog& box) {
            for (const Qt::Key key : typed)
                QTest::keyClick(box.focusWidget(), key);
            EXPECT_EQ(box.isVisible(), !answer);
            if (answer) return;
            QTest::qWait(400);
            QTest::keyClick(box.focusWidget(), Qt::Key_Return);
        });
        EXPECT_EQ(answering.agree("SURE?", "Are you sure?"), answer != Button::No);
    }
}

TEST_F(Windows, aMessageClosesForWhoeverPressesEnterAgainAndAgain) {
    const QScopedValueRollback untilSeen(classes::Box::untilSeen, 300);
    whenOpen([](QDialog& box) {
        for (int times = 0; times < 5 && box.isVisible(); ++times) {
            QTest::keyClick(box.focusWidget(), Qt::Key_Return);
            QTest::qWait(100);
        }
        EXPECT_FALSE(box.isVisible());
        box.close();
    });
    answering.tell("NOT FOUND!", "There is none.");
}

TEST_F(Windows, whatAMessageObjectsToIsTypedAnew) {
    auto* box = new QLineEdit("01/01/2020");
    window.setCentralWidget(box);
    box->setFocus();
    whenOpen([](QDialog&) { press(Qt::Key_N); });
    EXPECT_FALSE(answering.agree("SURE?", "Are you sure?"));
    EXPECT_EQ(box->selectedText(), "");  // goes on where it was
    whenOpen([](QDialog&) { press(Qt::Key_Return); });
    answering.tell("INVALID DATE!", "That is another year.");
    EXPECT_EQ(box->selectedText(), "01/01/2020");
}

TEST_F(Windows, longTextsStayWholeOnTheScreen) {
    const QString path = "/clients/" + QString(240, 'x') + "/ABC.B1";
    const QString sentence = "This is told to an accountant who has little time. ";
    for (const QString& text :
         {path, sentence.repeated(6), sentence.repeated(60), (sentence + "\n").repeated(200)}) {
        whenOpen([&](QDialog& box) {
            auto* shown = box.findChild<QTextEdit*>();
            EXPECT_EQ(shown->toPlainText(), text);
            EXPECT_LE(shown->document()->size().width(), shown->viewport()->width() + 1);
            // All of it is seen, or can be scrolled to where the screen is too small.
            const bool isCut = shown->document()->size().height() > shown->viewport()->height() + 1;
            EXPECT_EQ(isCut, text.count('\n') > 100);
            EXPECT_TRUE(box.screen()->availableGeometry().contains(box.frameGeometry()));
        });
        answering.tell("LONG", text);
    }
}

TEST_F(Windows, aTextCanBeAnswered) {
    const core::TextQuestion question{
        .title = "SMTP ADDRESS", .prompt = "Enter new SMTP address", .text = "old"};
    whenOpen([](QDialog& box) {
        QTest::keyClicks(box.focusWidget(), "yn");  // letters, not answers
        press(Qt::Key_Return);
    });
    EXPECT_EQ(answering.askText(question), "yn");
    whenOpen([](QDialog&) { press(Qt::Key_Escape); });
    EXPECT_EQ(answering.askText(question), std::nullopt);
}

// The screen as it is, without a turn of the event loop in between.
QColor cornerOf(const QMainWindow& window) {
    const QWidget* notice = window.findChild<QWidget*>("notice");
    const QPoint inside = notice->geometry().topLeft() + QPoint(4, 4);
    return window.screen()->grabWindow(window.winId()).toImage().pixelColor(inside);
}

TEST_F(Windows, noticesAreThereAtOnceAndGoAsTheyShould) {
    using Kind = core::Asking::Notice;
    const auto* notice = window.findChild<QWidget*>("notice");
    answering.notice(" COPYING FILE ... ", Kind::Staying);
    EXPECT_EQ(cornerOf(window), notice->palette().color(QPalette::ToolTipBase));
    QTest::keyClick(&window, Qt::Key_A);
    QCoreApplication::processEvents();
    QTest::keyClick(&window, Qt::Key_A);
    EXPECT_TRUE(notice->isVisible());
    answering.clearNotice();
    EXPECT_FALSE(notice->isVisible());

    answering.notice("DONE", Kind::Passing);
    QCoreApplication::processEvents();
    EXPECT_TRUE(notice->isVisible());
    QTest::mouseClick(&window, Qt::LeftButton);
    EXPECT_FALSE(notice->isVisible());
}

TEST_F(Windows, waitingEndsByAKeyOrByTime) {
    QTimer::singleShot(0, &window, [&] { QTest::keyClick(&window, Qt::Key_A); });
    answering.noticeAndWait("PRESS ANY KEY", {});
    answering.noticeAndWait("SOON OVER", std::chrono::seconds(0));
    EXPECT_FALSE(window.findChild<QWidget*>("notice")->isVisible());
}

TEST_F(Windows, theSystemsEndAbandonsWhatIsOpenAndNobodyIsAskedAfterwards) {
    whenOpen([&](QDialog&) { answering.end(); });
    EXPECT_THROW(answering.agree("SURE?", "Are you sure?"), core::Abandoned);
    EXPECT_FALSE(answering.agree("SURE?", "Are you sure?"));
    EXPECT_EQ(answering.askText({.title = "NAME", .prompt = "Name"}), std::nullopt);
}

}  // namespace
