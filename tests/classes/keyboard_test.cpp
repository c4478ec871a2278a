#include "classes/keyboard.h"

#include <gmock/gmock.h>

#include <QAbstractEventDispatcher>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QTest>
#include <QTimer>
#include <QWindow>

#ifdef Q_OS_LINUX
#include <xcb/xcb.h>
#endif

#include "classes/fields.h"
#include "classes/messages/box.h"
#include "classes/messages/work_note.h"
#include "classes/own_window.h"
#include "platform/keys_of_closed_windows.h"
#include "support/at_desk.h"
#include "support/mouse.h"

namespace classes {

namespace {

// All at once, as keys come that have gathered. Capitals are typed with Alt.
void burst(QWidget& window, std::string_view keys) {
    for (const char typed : keys) {
        const QChar letter = QChar::fromLatin1(typed);
        QCoreApplication::postEvent(
            window.windowHandle(),
            new QKeyEvent(QEvent::KeyPress,
                          typed == '\r' ? int(Qt::Key_Return) : letter.toUpper().unicode(),
                          letter.isUpper() ? Qt::AltModifier : Qt::NoModifier, letter));
    }
}

// Enter closes it. Alt+K takes over the text of another one, Alt+Q the answer to a question.
struct Notes : a_form {
    Notes() : a_form("NOTES", "") {
        auto* cmdPick = new a_commandbutton("cmdPick", "Pic&k");
        auto* cmdAsk = new a_commandbutton("cmdAsk", "&Question");
        auto* cmdPriorPmts = new a_commandbutton("cmdPriorPmts", "Prior Pa&yments");
        (new Fields(this))->add("Text", {box, other, cmdPick, cmdAsk, cmdNext, cmdPriorPmts});
        connect(box, &QLineEdit::returnPressed, this, &a_form::release);
        connect(cmdPick, &QPushButton::clicked, this, [this] { pick(); });
        connect(cmdAsk, &QPushButton::clicked, this, [this] { ask(); });
        QTimer::singleShot(10'000, this, &a_form::release);  // the Enter was lost
    }
    void pick() {
        Notes other;
        other.run();
        QElapsedTimer work;  // that shows its progress
        for (work.start(); work.elapsed() < 10;)
            QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
        note("(" + other.box->text() + ")");
    }
    void ask() {
        Box question(window(), {"", "", core::Icon::None, buttons});
        QTimer::singleShot(20, &question, [&] { inQuestion(question); });
        cmdNext->setEnabled(false);  // as in a save
        question.exec();
        cmdNext->setEnabled(true);
        window()->activateWindow();  // as a window manager does
        static const std::map<core::Button, const char*> names = {
            {core::Button::Yes, "[yes]"}, {core::Button::No, "[no]"}, {core::Button::Ok, "[ok]"}};
        note(names.at(question.pressed()));
    }
    void note(const QString& text) {
        box->end(false);
        box->insert(text);
    }

    a_textbox* const box = new a_textbox("txtText", 60);
    a_textbox* const other = new a_textbox("txtOther", 9);
    a_commandbutton* const cmdNext = new a_commandbutton("cmdNext", "&Next");
    std::vector<core::Button> buttons = {core::Button::Yes, core::Button::No};
    std::function<void(QWidget& question)> inQuestion = [](QWidget&) {};
};

struct TypeAhead : AtDesk {};

// As X11 tells of a key: when it was pressed, and when it was let up.
struct Stroke {
    int key;
    quint64 pressed, released;
    QString text = {};
    Qt::KeyboardModifiers with = {};
};
void strike(QWidget& window, const std::vector<Stroke>& strokes) {
    for (const Stroke& stroke : strokes)
        for (const bool isDown : {true, false}) {
            auto* key = new QKeyEvent(isDown ? QEvent::KeyPress : QEvent::KeyRelease, stroke.key,
                                      stroke.with, stroke.text);
            key->setTimestamp(isDown ? stroke.pressed : stroke.released);
            QCoreApplication::postEvent(window.windowHandle(), key);
        }
}
// \r is Enter, and *N is Alt+N.
std::vector<Stroke> typed(const QString& text, quint64 at) {
    std::vector<Stroke> strokes;
    Qt::KeyboardModifiers with;
    for (const QChar letter : text) {
        if (letter == '*') {
            with = Qt::AltModifier;
            continue;
        }
        const int key = letter == '\r'   ? int(Qt::Key_Return)
                        : letter == '\t' ? int(Qt::Key_Tab)
                                         : letter.toUpper().unicode();
        strokes.push_back({key, at, at + 40, letter, std::exchange(with, {})});
        at += 100;
    }
    return strokes;
}

}  // namespace

TEST_F(TypeAhead, KeysGoWhereTheTypistExpectsThem) {
    const struct {
        const char *keys, *inQuestion, *noted;
    } cases[] = {
        {"aKb\rcd\r", "", "a(b)cd"},
        {"Ka\rbKcKd\re\rf\r", "", "(a)b(c(d)e)f"},
        {"aQ", "n12\r", "a[no]12"},
        {"Ka\rQy\r", "", "(a)[yes]"},
    };
    for (const auto& [keys, inQuestion, noted] : cases) {
        Notes notes;
        notes.inQuestion = [&](QWidget& question) { burst(question, inQuestion); };
        burst(window, keys);
        notes.run();
        EXPECT_EQ(notes.box->text().toStdString(), noted);
    }
}

TEST_F(TypeAhead, KeysWaitForTheScreenOfAChosenCommand) {
    Notes first, second;
    QObject::connect(first.box, &QLineEdit::textEdited, [&] {
        if (first.box->text() == "m") runLater(first, [&] { second.run(); });
    });
    burst(window, "mab\r\r");
    first.run();
    EXPECT_EQ(first.box->text() + " " + second.box->text(), "m ab");
}

TEST_F(TypeAhead, AClickWaitsForTheCommandThatWasChosenBefore) {
    struct Choice : a_form {
        Choice() : a_form("CHOICE", "") {
            (new Fields(this))->add("", {first, second});
            connect(first, &QCheckBox::clicked, this,
                    [this] { runLater(*this, [this] { done += "first "; }); });
            connect(second, &QPushButton::clicked, this, [this] { done += "second", release(); });
        }
        a_checkbox* const first = new a_checkbox("chkFirst", "First");
        a_commandbutton* const second = new a_commandbutton("cmdSecond", "Second");
        QString done;
    } choice;
    QTimer::singleShot(300, &choice, [&] {  // he has seen the screen
        mouse::clickInStandstill({choice.first});
        mouse::clickInStandstill({choice.second});
    });
    QTimer::singleShot(5000, &choice, &a_form::release);
    choice.run();
    EXPECT_EQ(choice.done, "first second");
}

// The system has given the mouse to the list or question, which was still open then.
TEST_F(TypeAhead, AClickBesideWhatHasBeenAnsweredCountsAndSoDoesTheTextBehindIt) {
    struct Entry : a_form {
        Entry() : a_form("ENTRY", "") {
            (new Fields(this))->add("Entry", {type, before, meant});
            connect(meant, &QLineEdit::returnPressed, this, &a_form::release);
        }
        a_combobox* const type = new a_combobox("cboType", {"One", "Two"});
        a_textbox* const before = new a_textbox("txtBefore", 9);
        a_textbox* const meant = new a_textbox("txtMeant", 9);
    };
    for (const char* answer : {"choice", "click", "key"}) {
        Entry entry;
        Box question(&window, {"", "", core::Icon::None, {core::Button::Yes, core::Button::No}});
        const auto goesOn = [&](QWindow* gets) {
            const quint64 now = Keyboard::keyboard().now();
            if (answer == QByteArray("key"))
                strike(*question.window(), typed("*y", now));
            else if (answer == QByteArray("click"))
                mouse::clickInStandstill({question.findChild<QPushButton*>("cmdYes"), {}, now});
            else
                mouse::clickInStandstill({entry.type->view()->viewport(), {9, 9}, now});
            mouse::clickInStandstill({entry.meant, {}, now + 600, QEvent::MouseButtonPress, gets});
            strike(window, typed("12\r", now + 700));
        };
        QTimer::singleShot(0, &entry, [&] {
            entry.before->setFocus();
            if (answer == QByteArray("choice")) {
                entry.type->showPopup();
                QTimer::singleShot(700, &entry, [&] {
                    goesOn(QApplication::activePopupWidget()->windowHandle());
                });
                return;
            }
            QTimer::singleShot(700, &question, [&] {
                question.move(entry.mapToGlobal(entry.rect().bottomRight()));  // beside the fields
                goesOn(question.windowHandle());
            });
            waitFor(question);
            window.activateWindow();  // as a window manager does
        });
        QTimer::singleShot(5000, &entry, &a_form::release);
        entry.run();
        EXPECT_EQ(entry.before->text() + "|" + entry.meant->text(), "|12") << answer;
    }
}

// It draws the windows meanwhile. Whoever has closed its screen does not want his keys in the next one.
TEST_F(TypeAhead, LongWorkKeepsKeysAndClicksForItsScreenButPressesNothing) {
    for (const bool closes : {false, true}) {
        Notes below, above;
        QObject::connect(above.other, &QLineEdit::textEdited, [&](const QString& text) {
            if (text == "ab") above.release();
        });
        const auto work = [&] {
            WorkNote note(" PRINTING ");
            bool isOver = false;
            QTimer::singleShot(1050, &above, [&] {
                mouse::click(*above.other);
                burst(window, "ab");
                mouse::click(*above.findChild<QPushButton*>("cmdPick"));
                QTimer::singleShot(100, &above, [&] { isOver = true; });
            });
            while (!isOver)
                note.goesOn(3, 7);
            EXPECT_EQ(above.other->text(), "");
            if (closes) above.release();
        };
        QTimer::singleShot(0, &below, [&] {
            QTimer::singleShot(50, &above, work);  // he has seen the screen
            above.run();
            QTimer::singleShot(100, &below, &a_form::release);
        });
        below.run();
        EXPECT_EQ(above.other->text(), closes ? "" : "ab");
        EXPECT_EQ(above.box->text() + below.box->text() + below.other->text(), "");
    }
    EXPECT_THAT(answers.texts, testing::Contains("PRINTING - PAGE 3 OF 7"));
}

// As Windows' file chooser, which takes a moment to open and runs a loop of its own.
TEST_F(TypeAhead, KeysBehindAClickThatOpensAWindowOfTheSystemArePassedOn) {
    Keyboard& keyboard = Keyboard::keyboard();
    const auto before = std::pair(keyboard.system, keyboard.passOn);
    keyboard.system = Keyboard::System::Windows;
    QElapsedTimer open;
    QString passed;
    keyboard.passOn = [&](const QKeyEvent& key) {
        if (open.elapsed() > 50) passed += key.text();
        return open.elapsed() > 50;
    };
    Notes notes;
    auto* const cmdPick = notes.findChild<QPushButton*>("cmdPick");
    cmdPick->disconnect();
    QObject::connect(cmdPick, &QPushButton::clicked, &notes, [&] {
        const Keyboard::SystemWindow chooser;
        for (open.start(); !passed.endsWith('\r') && open.elapsed() < 5'000;)
            QCoreApplication::processEvents();
        notes.box->setFocus();
    });
    QTimer::singleShot(300, &notes, [&] {  // he has seen the screen
        const QPoint place = cmdPick->mapTo(&window, cmdPick->rect().center());
        for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease})
            QCoreApplication::postEvent(
                window.windowHandle(),
                new QMouseEvent(type, place, window.mapToGlobal(place), Qt::LeftButton,
                                type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton,
                                {}));
        burst(window, "ab\rcd\r");
    });
    notes.run();
    EXPECT_EQ(passed, "ab\r");
    EXPECT_EQ(notes.box->text(), "cd");
    std::tie(keyboard.system, keyboard.passOn) = before;
}

TEST_F(TypeAhead, EscapeClosesADropDownListAndNothingElse) {
    struct Choice : a_form {
        Choice() : a_form("CHOICE", "") {
            (new Fields(this))->add("&Type", new a_combobox("cboType", {"One", "Two"}));
        }
    } choice;
    QTimer::singleShot(0, &choice, [&] {
        choice.findChild<a_combobox*>()->showPopup();
        QTest::keyClick(QApplication::activePopupWidget()->windowHandle(), Qt::Key_Escape);
        EXPECT_FALSE(QApplication::activePopupWidget());
        window.activateWindow();
    });
    bool hasStayed = false;
    QTimer::singleShot(50, &choice, [&] {  // a key that was kept has come again
        hasStayed = true;
        choice.release();
    });
    choice.run();
    EXPECT_TRUE(hasStayed);
}

// X11 lets a held key up and presses it again in the same moment.
TEST_F(TypeAhead, AHeldKeyIsToldFromOneThatIsPressedAgain) {
    using enum Keyboard::System;
    const Keyboard::System before = Keyboard::keyboard().system;
    const struct {
        Keyboard::System system;
        quint64 pressedAgain;
        int saved;
    } cases[] = {{X11, 140, 1}, {X11, 141, 2}, {Other, 140, 2}};
    for (const auto& [system, pressedAgain, saved] : cases)
        for (const int key : {Qt::Key_Return, Qt::Key_Space}) {
            Keyboard::keyboard().system = system;
            struct Entry : a_form {
                Entry() : a_form("ENTRY", "") {
                    (new Fields(this))->add("", save);
                    connect(save, &QPushButton::clicked, this, [this] { ++saved; });
                }
                a_commandbutton* const save = new a_commandbutton("cmdSave", "&Save");
                int saved = 0;
            } entry;
            strike(window, {{key, 100, 140}, {key, pressedAgain, 200}, {Qt::Key_Escape, 300, 340}});
            entry.run();
            EXPECT_EQ(entry.saved, saved) << int(system) << " " << pressedAgain << " " << key;
        }
    Keyboard::keyboard().system = before;
}

// What is typed on without a look at the screen neither saves nor throws away, and a known question needs no look.
TEST_F(TypeAhead, AQuestionTakesOnlyWhatIsMeantForIt) {
    enum From { Text, Command };  // what raised it
    const std::vector<core::Button> question = {core::Button::Yes, core::Button::No},
                                    message = {core::Button::Ok};
    const struct {
        From from;
        int pause;  // after it, or after the message has come
        bool isAhead;
        const char* keys;
        const char* noted;
        std::vector<core::Button> buttons;
    } cases[] = {
        {Command, 1000, false, "n", "[no]", question},
        {Command, 1000, false, "y", "[yes]", question},
        {Command, 1000, false, "n4", "[no]4", question},
        {Command, 1000, false, "yn", "[yes]n", question},  // the n is for the next question
        {Command, 1000, false, "\r", "[yes]", question},
        {Command, 1000, false, "no", "", question},
        {Command, 1000, false, "loan \r\r\r\r", "", question},
        {Command, 1000, false, "0701\r", "", question},
        {Text, 700, false, "\r", "[yes]", question},
        {Text, 400, false, "\r", "", question},
        {Text, 400, false, "\r\r\r\r", "", question},
        {Text, 100, false, "n", "[no]", question},
        {Text, 100, true, "\r\rBob\r25\r", "", question},
        {Text, 100, true, "y12", "[yes]12", question},
        {Command, 100, true, "\r", "[yes]", question},
        {Command, 100, true, "\r\rABC", "", question},  // the next entry
        {Command, 400, false, "\r\rABC", "", question},
        {Command, 100, true, "y12", "[yes]12", question},
        {Command, 100, true, "yet\r", "", question},
        {Command, 100, true, "yrent", "[yes]rent", question},  // the next search
        {Text, 100, true, "nR1055", "[no]R1055", question},    // the right reference
        {Text, 100, true, "no", "", question},
        {Text, 100, true, "12\r*n", "", question},
        {Text, 100, true, "12\r*y", "", question},    // the screen's own commands
        {Command, 1200, true, "\r12", "", question},  // an impatient hand
        {Command, 100, true, "*n", "", question},     // Next, in the screen below
        {Command, 100, true, "*y12", "[yes]12", question},
        {Command, 400, false, "*n", "[no]", question},
        {Command, 1500, false, "*yprior", "", question},  // another year
        {Command, 100, true, "\r", "", message},
        {Command, 400, false, "\r", "[ok]", message},
        {Command, 400, false, "\rABC", "", message},  // the next entry
        {Text, 400, false, "\r", "", message},
        {Command, 1000, false, " 12", "[yes]12", question},
        {Command, 400, false, "\t\r", "[no]", question},
    };
    for (const auto& [from, pause, isAhead, keys, noted, buttons] : cases) {
        Notes notes;
        notes.buttons = buttons;
        const auto strikes = [pause = pause, keys = keys](QWidget& to) {
            strike(to, typed(keys, Keyboard::keyboard().now() + quint64(pause)));
        };
        if (!isAhead) notes.inQuestion = strikes;
        QObject::connect(notes.box, &QLineEdit::textEdited, [&](const QString& text) {
            if (text == "q") notes.box->clear(), notes.ask();
        });
        burst(window, from == Text ? "q" : "Q");
        if (isAhead) strikes(window);
        std::string text;
        QElapsedTimer sinceBegin;
        sinceBegin.start();
        QTimer look;
        QObject::connect(&look, &QTimer::timeout, &notes, [&, noted = noted] {
            QWidget* const open = QApplication::activeModalWidget();
            if (!open) text = notes.box->text().toStdString();
            const bool isOver = *noted && text == noted;
            if (!isOver && !sinceBegin.hasExpired(*noted ? 5000 : 450)) return;
            look.stop();
            if (open) open->close();
            notes.release();
        });
        look.start(10);
        notes.run();
        EXPECT_EQ(text, noted) << keys;
    }
}

TEST_F(TypeAhead, ATickCountsThoughTheNextKeyIsPressedBeforeTheBlankIsUp) {
    struct Books : a_form {
        Books() : a_form("BOOKS", "") {
            (new Fields(this))->add("", {tick, next});
            connect(next, &QLineEdit::returnPressed, this, &a_form::release);
        }
        a_checkbox* const tick = new a_checkbox("chkBook", "Book");
        a_textbox* const next = new a_textbox("txtNext", 5);
    } books;
    for (const auto& [type, key] :
         std::vector<std::pair<QEvent::Type, int>>{{QEvent::KeyPress, Qt::Key_Space},
                                                   {QEvent::KeyPress, Qt::Key_Return},
                                                   {QEvent::KeyRelease, Qt::Key_Space},
                                                   {QEvent::KeyRelease, Qt::Key_Return},
                                                   {QEvent::KeyPress, Qt::Key_Return}})
        QCoreApplication::postEvent(
            window.windowHandle(),
            new QKeyEvent(type, key, Qt::NoModifier, key == Qt::Key_Space ? " " : "\r"));
    QTimer::singleShot(5000, &books, &a_form::release);
    books.run();
    EXPECT_TRUE(books.tick->isChecked());
}

#ifdef Q_OS_LINUX
TEST_F(TypeAhead, AKeyForAWindowThatHasClosedComesToTheOneBelow) {
    platform::keepKeysOfClosedWindows();
    const auto below = xcb_window_t(window.winId());
    for (const xcb_window_t typedIn : {below, below + 1000}) {
        xcb_key_press_event_t key{};
        key.response_type = XCB_KEY_PRESS;
        key.event = typedIn;
        qintptr result = 0;
        QAbstractEventDispatcher::instance()->filterNativeEvent("xcb_generic_event_t", &key,
                                                                &result);
        EXPECT_EQ(key.event, below);
    }
}
#endif

// As the list that a chooser opens below the name.
TEST_F(TypeAhead, KeysForAListThatHasClosedGoToTheFieldAtOnce) {
    Box box(&window, {"", "", core::Icon::None, {core::Button::Ok}});
    auto* name = new QLineEdit;
    box.addField(name);
    QWidget list(&box, Qt::Popup);
    QString text;
    QTimer::singleShot(20, &box, [&] {
        list.show();
        list.hide();
        box.activateWindow();
        strike(list, typed("TB 2024 final\r", 1000));
    });
    QObject::connect(name, &QLineEdit::returnPressed, &box, [&] { text = name->text(); });
    QTimer::singleShot(10'000, &box, &QDialog::reject);  // the Enter was lost
    box.exec();
    EXPECT_EQ(text, "TB 2024 final");
}

// Windows hands out short timers from within an event for the dispatcher. So does this.
TEST_F(TypeAhead, KeptKeysComeThoughTimersAreWrapped) {
    struct Wrapping : QObject {
        Wrapping() { qApp->installEventFilter(this); }
        bool eventFilter(QObject* receiver, QEvent* event) override {
            QObject* const dispatcher = QAbstractEventDispatcher::instance();
            if (receiver != dispatcher || event->type() != QEvent::User) return false;
            for (QObject* child : qApp->children())
                for (const auto& timer :
                     QAbstractEventDispatcher::instance()->registeredTimers(child)) {
                    QTimerEvent due(timer.timerId);
                    if (timer.interval == 1) QCoreApplication::sendEvent(child, &due);
                }
            return true;
        }
    } wrapping;
    Notes first, second;
    QString arrived;
    QObject::connect(first.box, &QLineEdit::textEdited, [&] {
        runLater(first, [&] {
            // Posted events come before any timer.
            QCoreApplication::postEvent(QAbstractEventDispatcher::instance(),
                                        new QEvent(QEvent::User));
            const auto look = [&] { arrived = second.box->text(), second.release(); };
            QMetaObject::invokeMethod(&second, look, Qt::QueuedConnection);
            second.run();
            first.release();
        });
    });
    burst(window, "ma");
    first.run();
    EXPECT_EQ(arrived, "a");
}

}  // namespace classes
