#include <gtest/gtest.h>

#include <QFormLayout>
#include <QMdiSubWindow>
#include <QMenu>
#include <QScrollBar>
#include <QTabWidget>
#include <QTest>
#include <QThread>
#include <QTimer>
#include <QWindow>

#include "classes/fields.h"
#include "classes/messages/box.h"
#include "classes/own_window.h"
#include "core/configuration/settings.h"
#include "support/at_desk.h"
#include "support/mouse.h"
#include "tables/error.h"

namespace classes {

namespace {

struct Shop : a_form {
    explicit Shop(const char* caption = "Shop") : a_form("SHOP", caption) {
        auto* lines = new QFormLayout(this);
        lines->addRow(new a_label("Name"), name = new a_textbox("txtName", 20));
        lines->addRow(new a_label("Street"), street = new a_textbox("txtStreet", 20));
        lines->addRow(save = new a_commandbutton("cmdSave", "&Save"));
        connect(save, &QPushButton::clicked, this, [this] { ++saved; });
    }
    a_textbox* name;
    a_textbox* street;
    a_commandbutton* save;
    int saved = 0;
};

struct Screens : AtDesk {
    // Runs this in the screen once it is open.
    static void whenOpen(const std::function<void()>& action) { QTimer::singleShot(0, action); }

    bool comesIntoSight(const QWidget& widget) const {
        return QTest::qWaitFor([&] {
            const QRect place(widget.mapTo(desk->viewport(), QPoint()), widget.size());
            return desk->viewport()->rect().contains(place);
        });
    }
};

}  // namespace

TEST_F(Screens, OnlyTheUppermostWorks) {
    Shop first("First"), second("Second");
    QList<bool> busy;
    QObject::connect(desk, &Desk::busy, desk, [&](bool is) { busy += is; });
    whenOpen([&] {
        EXPECT_EQ(QApplication::focusWidget(), first.name);
        whenOpen([&] {
            EXPECT_EQ(QApplication::focusWidget(), second.name);
            EXPECT_FALSE(first.name->isEnabled());
            EXPECT_TRUE(second.name->isEnabled());
            second.release();
        });
        second.run();
        EXPECT_TRUE(first.name->isEnabled());
        EXPECT_EQ(first.focusWidget(), first.name);
        first.release();
    });
    first.run();
    EXPECT_EQ(busy, QList({true, false}));
}

TEST_F(Screens, NobodyCanPutAScreenBeforeThoseThatItOpens) {
    Shop shop;
    whenOpen([&] {
        const QMenu* menu = qobject_cast<QMdiSubWindow*>(shop.parentWidget())->systemMenu();
        EXPECT_FALSE(menu->isEmpty());
        EXPECT_TRUE(std::ranges::none_of(menu->actions(), &QAction::isCheckable));
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, ABoxKeepsTheCursorWhileItsValueIsWrong) {
    Shop shop;
    QList<LeftBy> left;
    shop.name->valid = [&](LeftBy by) {
        left += by;
        return shop.name->text() != "wrong";
    };
    whenOpen([&] {
        shop.name->setFocus();
        QTest::keyClicks(shop.name, "wrong");
        QTest::keyClick(shop.name, Qt::Key_Tab);
        EXPECT_EQ(shop.focusWidget(), shop.name);
        QTest::mouseClick(shop.save, Qt::LeftButton);
        EXPECT_EQ(shop.saved, 0);
        shop.name->setText("right");
        QTest::mouseClick(shop.save, Qt::LeftButton);
        EXPECT_EQ(shop.saved, 1);
        shop.release();
    });
    shop.run();
    EXPECT_EQ(left, QList({LeftBy::Tab, LeftBy::Other, LeftBy::Other}));
}

// The mouse button comes up where the question is, or the screen that was opened.
TEST_F(Screens, AClickCountsWhateverItsCheckHasAskedUnlessTheButtonIsNoLongerTheSame) {
    Shop shop, lookup;
    const auto letsGo = [&] {
        QTest::mouseRelease(window.windowHandle(), Qt::LeftButton, {}, QPoint(700, 30));
    };
    const auto asks = [&] {
        Box question(&window, {"", "", core::Icon::None, {core::Button::Yes, core::Button::No}});
        whenOpen([&] { letsGo(), question.accept(); });
        question.exec();
    };
    const struct {
        const char* why;
        std::function<bool()> check;
        bool counts;
    } cases[] = {
        {"a question", [&] { return asks(), true; }, true},
        {"a refusal", [&] { return asks(), false; }, false},
        {"a key answers, and the mouse comes up later",
         [&] {
             Box question(&window, {"", "", core::Icon::None, {core::Button::Ok}});
             whenOpen([&] { question.accept(); });
             return question.exec(), true;
         },
         true},
        {"a lookup",
         [&] {
             whenOpen([&] { letsGo(), lookup.release(); });
             return lookup.run(), true;
         },
         true},
        {"another button", [&] { return asks(), shop.save->setText("&Add"), true; }, false},
        {"a greyed one", [&] { return asks(), shop.save->setEnabled(false), true; }, false},
        {"a closed screen", [&] { return asks(), shop.release(), true; }, false},
    };
    whenOpen([&] {
        for (const auto& [why, check, counts] : cases) {
            SCOPED_TRACE(why);
            shop.name->valid = [&](LeftBy) { return check(); };
            shop.save->setText("&Save"), shop.save->setEnabled(true);
            shop.saved = 0;
            shop.name->setFocus();
            mouse::click(*shop.save);
            QCoreApplication::processEvents();
            EXPECT_EQ(shop.saved, counts);
            EXPECT_FALSE(shop.save->isDown());
        }
    });
    shop.run();
    Shop other;
    auto* box = new a_checkbox("chkMember", "Member");
    other.layout()->addWidget(box);
    other.name->valid = [&](LeftBy) { return asks(), true; };
    whenOpen([&] {
        mouse::click(*box, {6, box->height() / 2});
        QCoreApplication::processEvents();
        EXPECT_TRUE(box->isChecked());
        other.release();
    });
    other.run();
}

// Save & New behind a question: the window has the keyboard back only when the next record is there.
TEST_F(Screens, TypingReplacesWhatIsProposedAfterAQuestion) {
    Shop shop;
    whenOpen([&] {
        Box question(&window, {"", "", core::Icon::None, {core::Button::Yes, core::Button::No}});
        whenOpen([&] { question.accept(); });
        question.exec();
        shop.save->setFocus();
        shop.name->setEnabled(false);
        shop.name->setText("2003");
        shop.name->setEnabled(true);
        shop.name->setFocus();
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitFor([&] { return shop.name->hasFocus(); }));
        EXPECT_EQ(shop.name->selectedText(), "2003");
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, EnterGoesOnUnlessTheCheckHasSetTheCursor) {
    Shop shop;
    whenOpen([&] {
        EXPECT_EQ(shop.focusWidget(), shop.name);  // begins in the first field
        QTest::keyClick(shop.name, Qt::Key_Return);
        EXPECT_EQ(shop.focusWidget(), shop.street);
        shop.street->valid = [&](LeftBy) {
            shop.name->setFocus();
            return true;
        };
        QTest::keyClick(shop.street, Qt::Key_Return);
        EXPECT_EQ(shop.focusWidget(), shop.name);
        shop.save->setFocus();
        QTest::keyClick(shop.save, Qt::Key_Return);
        EXPECT_EQ(shop.saved, 1);
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, TheCloseBoxWorksThoughTheMouseLayThereBeforeTheScreenOpened) {
    int closed = 0;
    for (int screen = 0; screen < 2; ++screen) {
        a_form form("FORM", "");
        QTimer::singleShot(50, &form, [&] {
            QWidget& frame = *form.parentWidget();
            mouse::click(frame, {frame.width() - 16, 12});
            closed += form.isReleased();
            form.release();
        });
        form.run();
    }
    EXPECT_EQ(closed, 2);
}

TEST_F(Screens, AFrameMayBeClosedOnceMoreWhenItsScreenHasGone) {
    QPointer<QWidget> frame;
    {
        Shop shop;
        whenOpen([&] {
            frame = shop.parentWidget();
            shop.release();
        });
        shop.run();
    }
    ASSERT_TRUE(frame);
    frame->close();
}

TEST_F(Screens, ADoubleClickOrAHeldKeyPressesAButtonOnce) {
    Shop shop;
    const auto holds = [&](Qt::Key key, Qt::KeyboardModifiers with) {
        for (int times = 0; times < 5; ++times)
            QTest::simulateEvent(window.windowHandle(), true, key, with, {}, times > 0, 0);
        QTest::simulateEvent(window.windowHandle(), false, key, with, {}, false, 0);
    };
    const struct {
        const char* how;
        std::function<void()> press;
        int pressed;
    } cases[] = {
        {"one click", [&] { mouse::clicks(*shop.save, 1); }, 1},
        {"a double click", [&] { mouse::clicks(*shop.save, 2); }, 2},
        {"a slow double click",
         [&] { mouse::clicks(*shop.save, 1), mouse::clickAfter(300, *shop.save); }, 2},
        {"a held access key", [&] { holds(Qt::Key_S, Qt::AltModifier); }, 5},
        {"held Enter", [&] { shop.save->setFocus(), holds(Qt::Key_Return, {}); }, 5},
    };
    whenOpen([&] {
        for (const bool leadsOn : {false, true}) {
            if (leadsOn) allowRepeats(*shop.save);
            for (const auto& [how, press, pressed] : cases) {
                shop.saved = 0;
                press();
                EXPECT_EQ(shop.saved, leadsOn ? pressed : 1) << how;
            }
        }
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, TheSecondClickOfAPairDoesNothingInTheScreenThatTheFirstHasOpened) {
    Shop below, above;
    above.street->setText("Main");
    QString selected = "none yet";
    const auto clickAgain = [&] {
        const QPointF place(above.street->rect().center());
        QMouseEvent second(QEvent::MouseButtonDblClick, place, above.street->mapToGlobal(place),
                           Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(above.street, &second);
        selected = above.street->selectedText();
        above.release();
    };
    QObject::connect(below.save, &QPushButton::clicked, [&] {
        whenOpen(clickAgain);
        above.run();
        below.release();
    });
    whenOpen([&] { mouse::clicks(*below.save, 1); });
    below.run();
    EXPECT_EQ(selected, "");
}

TEST_F(Screens, NothingIsPressedThatHasJustComeUnderTheMouse) {
    const auto openNext = [&](int pause, const std::function<bool(const Shop&)>& isPressed) {
        Shop below;
        bool isDone = false;
        QObject::connect(below.save, &QPushButton::clicked, [&] {
            Shop above;
            whenOpen([&] {
                mouse::clickAfter(pause, *above.save);
                isDone = isPressed(above);
                above.release();
            });
            above.run();
            below.release();
        });
        whenOpen([&] { mouse::clicks(*below.save, 1); });
        below.run();
        return isDone;
    };
    const auto ask = [&](int pause) {
        Shop shop;
        bool isAnswered = false;
        QObject::connect(shop.save, &QPushButton::clicked, [&] {
            Box question(window.window(), {"", "", core::Icon::None, {core::Button::Yes}});
            QTimer::singleShot(50, &question, [&] {
                const QWidget& yes = *question.findChild<QPushButton*>();
                const auto middle = [](const QWidget& control) {
                    return control.mapToGlobal(control.rect().center());
                };
                question.move(question.pos() + middle(*shop.save) - middle(yes));
                mouse::clickAfter(pause, yes);
                isAnswered = !question.isVisible();
                question.close();
            });
            waitFor(question);
            shop.release();
        });
        whenOpen([&] { mouse::clicks(*shop.save, 1); });
        shop.run();
        return isAnswered;
    };
    const auto isSaved = [](const Shop& shop) { return shop.saved == 1; };
    EXPECT_FALSE(openNext(100, isSaved));
    EXPECT_TRUE(openNext(700, isSaved));
    EXPECT_FALSE(ask(100));
    EXPECT_TRUE(ask(700));
}

TEST_F(Screens, EscThatIsHeldDownClosesOneScreen) {
    Shop below, above;
    bool isOpen = false;
    whenOpen([&] {
        whenOpen([&] {
            for (const bool isRepeated : {false, true, true})
                QTest::simulateEvent(window.windowHandle(), true, Qt::Key_Escape, {}, {},
                                     isRepeated, 0);
        });
        above.run();
        QTest::simulateEvent(window.windowHandle(), true, Qt::Key_Escape, {}, {}, true, 0);
        isOpen = !below.isReleased();
        below.release();
    });
    below.run();
    EXPECT_TRUE(isOpen);
}

TEST_F(Screens, AHeldKeyDoesNothingInTheScreenThatItHasOpened) {
    const auto enter = [&](bool isRepeated) {
        QTest::simulateEvent(window.windowHandle(), true, Qt::Key_Return, {}, {}, isRepeated, 0);
    };
    const QWidget* cursor = nullptr;
    for (const bool isRepeated : {false, true}) {
        Shop step;  // of a wizard: it comes to stand where the one before stood
        whenOpen([&] {
            enter(isRepeated);
            EXPECT_EQ(step.focusWidget() == step.name, isRepeated);
            step.release();
        });
        step.run();
    }
    Shop below, above;
    below.name->valid = [&](LeftBy) {
        whenOpen([&] {
            enter(true);
            cursor = above.focusWidget();
            above.release();
        });
        above.run();
        return true;
    };
    whenOpen([&] {
        enter(false);
        below.release();
    });
    below.run();
    EXPECT_EQ(cursor, above.name);
}

TEST_F(Screens, TypingGoesOnAfterAClickOnTheTitle) {
    Shop shop;
    whenOpen([&] {
        QTest::keyClicks(shop.name, "Mil");
        QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {},
                          shop.parentWidget()->mapTo(&window, QPoint(60, 8)));
        QTest::keyClicks(window.focusWidget(), "ler");
        EXPECT_EQ(shop.name->text(), "Miller");
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, AScreenThatIsDraggedKeepsItsProportions) {
    Shop shop;
    whenOpen([&] {
        const QSize design = shop.size();
        QWidget& frame = *shop.parentWidget();
        frame.resize(frame.size() + QSize(design.width(), 0));  // twice as wide
        EXPECT_EQ(shop.size(), design * 2);
        const QSize small = frame.size() - QSize(design.width() + 30, 0);
        frame.resize(small);
        EXPECT_EQ(shop.width(), design.width() - 30);
        EXPECT_NEAR(shop.height(), shop.width() * design.height() / design.width(), 1);
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, ASmallDeskFollowsTheCursor) {
    a_form large("LARGE", "Large");
    auto* corners = new QGridLayout(&large);
    auto *first = new a_textbox("txtFirst", 10), *last = new a_textbox("txtLast", 10);
    auto* tick = new a_checkbox("chkTick", "Tick");
    tick->setFocusPolicy(Qt::ClickFocus);
    corners->addWidget(first, 0, 0);
    corners->addWidget(tick, 0, 1);
    corners->addItem(new QSpacerItem(1200, 900), 1, 1);
    corners->addWidget(last, 2, 2);
    whenOpen([&] {
        QTest::keyClick(first, Qt::Key_Tab);
        EXPECT_TRUE(comesIntoSight(*last));
        window.resize(600, 400);
        EXPECT_TRUE(QTest::qWaitFor([&] { return desk->width() == 600; }));
        EXPECT_TRUE(comesIntoSight(*last));

        // Whoever has scrolled away sees again where he types.
        QCoreApplication::processEvents();
        desk->verticalScrollBar()->setValue(0);
        EXPECT_TRUE(last->visibleRegion().isEmpty());
        QTest::keyClick(last, Qt::Key_5);
        EXPECT_TRUE(comesIntoSight(*last));

        // What is clicked on stays under the mouse until that is up.
        QCoreApplication::processEvents();
        desk->horizontalScrollBar()->setValue(0);
        desk->verticalScrollBar()->setValue(0);
        const int top = tick->mapTo(desk->viewport(), QPoint()).y();
        desk->verticalScrollBar()->setValue(top + tick->height() - 5);
        mouse::goesOn(550);  // it has been seen
        mouse::clickInStandstill({tick, {8, tick->height() - 3}});
        mouse::goesOn(50);
        EXPECT_TRUE(tick->isChecked());
        last->setFocus();

        Shop shop;
        whenOpen([&] {
            EXPECT_TRUE(comesIntoSight(*shop.parentWidget()));
            shop.release();
        });
        shop.run();
        QTest::keyClick(last, Qt::Key_Backtab);
        EXPECT_TRUE(comesIntoSight(*first));
        large.release();
    });
    large.run();
}

TEST_F(Screens, AScreenStaysInViewWhenTheMainWindowChanges) {
    Shop shop;
    whenOpen([&] {
        QWidget& frame = *shop.parentWidget();
        for (const QSize size : {QSize(400, 300), QSize(1200, 800)}) {
            window.resize(size);
            EXPECT_TRUE(QTest::qWaitFor([&] {
                return (frame.geometry().center() - QRect({}, size).center()).manhattanLength() < 4;
            }));
        }
        frame.move(800, 20);  // from now on it moves no more than it must
        window.resize(600, 400);
        EXPECT_TRUE(QTest::qWaitFor([&] { return desk->width() == 600; }));
        EXPECT_TRUE(comesIntoSight(frame));
        EXPECT_EQ(frame.y(), 20);
        shop.release();
    });
    shop.run();
}

TEST_F(Screens, NothingOfThePanelShowsAroundAScreen) {
    auto* panel = new QWidget;
    desk->setPanel(panel);
    Shop shop;
    whenOpen([&] {
        EXPECT_TRUE(panel->visibleRegion().isEmpty());
        shop.release();
    });
    shop.run();
    EXPECT_EQ(panel->visibleRegion(), QRegion(desk->viewport()->rect()));
}

TEST_F(Screens, AnErrorClosesTheScreenAndReachesWhoOpenedIt) {
    Shop shop;
    QObject::connect(shop.save, &QPushButton::clicked, &shop,
                     [] { throw std::runtime_error("full"); });
    whenOpen([&] { shop.save->click(); });
    EXPECT_THROW(shop.run(), std::runtime_error);
    EXPECT_EQ(desk->top(), nullptr);
}

// Both screens read the same files, which are gone.
TEST_F(Screens, AnErrorReachesTheProgramThoughTheScreenBelowFailsToo) {
    struct Reading : Shop {
        bool isGone = false;
        void Activate() override {
            if (isGone) throw std::runtime_error("below");
        }
    };
    for (const bool isAboveWrong : {true, false}) {
        Reading below;
        whenOpen([&] {
            below.isGone = true;
            Shop above;
            whenOpen([&] {
                if (isAboveWrong) throw std::runtime_error("above");
                above.release();
            });
            above.run();
        });
        try {
            below.run();
            ADD_FAILURE() << "nothing was thrown";
        } catch (const std::runtime_error& error) {
            EXPECT_STREQ(error.what(), isAboveWrong ? "above" : "below");
        }
        EXPECT_EQ(desk->top(), nullptr);
    }
}

TEST_F(Screens, WhatWasTypedStaysWhenItCannotBeChecked) {
    answers.expect("ERROR ENCOUNTERED!");
    Shop shop;
    int taken = 0;
    bool isShareGone = true;
    shop.name->changed = [&] {
        if (isShareGone) throw tables::TableError(tables::Trouble::NotFound, "ABC.B2", "no file");
        ++taken;
    };
    whenOpen([&] {
        shop.name->setFocus();
        QTest::keyClicks(shop.name, "1000");
        QTest::keyClick(shop.name, Qt::Key_Tab);
        EXPECT_EQ(shop.focusWidget(), shop.name);
        EXPECT_EQ(shop.name->text(), "1000");
        isShareGone = false;
        QTest::keyClick(shop.name, Qt::Key_Tab);
        EXPECT_EQ(shop.focusWidget(), shop.street);
        shop.release();
    });
    shop.run();
    EXPECT_EQ(taken, 1);
}

TEST(AnError, ReachesTheProgramWhileNoScreenIsOpen) {
    auto& program = dynamic_cast<Application&>(*qApp);
    bool isTold = false;
    program.unhandled = [&](std::exception_ptr) { isTold = true; };
    QTimer::singleShot(0, [] { throw std::runtime_error("nobody handles this"); });
    EXPECT_TRUE(QTest::qWaitFor([&] { return isTold; }));
    program.unhandled = {};
}

TEST(Resizer, KeepsTheProportions) {
    QWidget window;
    window.resize(400, 300);
    const Resizer resizer(window);
    // Or the window manager, which has it already, would place it without saying where.
    EXPECT_FALSE(window.windowHandle()->handle());
    ASSERT_EQ(resizer.designSize(), QSize(400, 300));
    EXPECT_EQ(resizer.sizeAt(150), QSize(600, 450));
    EXPECT_EQ(resizer.sizeAt(92), QSize(368, 276));
    EXPECT_EQ(resizer.proportionate({500, 300}), QSize(500, 375));
    EXPECT_EQ(resizer.proportionate({300, 280}), QSize(300, 225));
    EXPECT_EQ(resizer.proportionate({400, 300}), QSize(400, 300));
}

}  // namespace classes
