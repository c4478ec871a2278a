#include <gtest/gtest.h>

#include <QAbstractItemView>
#include <QApplication>
#include <QCompleter>
#include <QDialog>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QPushButton>
#include <QTableView>
#include <QTest>
#include <QTimer>
#include <QVBoxLayout>

#include "classes/controls.h"
#include "classes/own_window.h"
#include "support/at_desk.h"
#include "support/mouse.h"

namespace classes {

namespace {

struct Choices : a_form {
    Choices() : a_form("CHOICES", "Choices") {
        auto* places = new QVBoxLayout(this);
        places->addWidget(name);
        places->addWidget(isActive, 0, Qt::AlignLeft);
        auto* choices = new QHBoxLayout;
        choices->addWidget(date);
        choices->addWidget(type);
        places->addLayout(choices);
        places->addWidget(below);
        below->setMinimumSize(600, 300);
    }
    a_textbox* name = new a_textbox("txtName", 40);
    a_checkbox* isActive = new a_checkbox("chkActive", "Active");
    a_combobox* type = new a_combobox("cboType", {"One", "Two", "Three"});
    a_cntdatepicker* date = new a_cntdatepicker("cntDate");
    a_editbox* below = new a_editbox("edtBelow");
};

struct PopUpClicks : AtDesk {
    Choices screen;
};

QPoint middleOf(const QWidget& control) { return control.mapToGlobal(control.rect().center()); }

}  // namespace

TEST_F(PopUpClicks, OneBesideAListClosesItAndCountsForWhatItIsMadeOn) {
    in(screen, [&] {
        screen.type->showPopup();
        QWindow* const list = screen.type->view()->window()->windowHandle();
        // X11 gives them to the list, and in a standstill all that follow as well.
        for (QWindow* receiver : {window.windowHandle(), list}) {
            screen.isActive->setChecked(false);
            screen.type->showPopup();
            mouse::clickAt(*receiver, middleOf(*screen.isActive), 1000);
            EXPECT_FALSE(list->isVisible());
            EXPECT_TRUE(screen.isActive->isChecked());
            mouse::clickAt(*receiver, middleOf(*screen.name), 1000);
            EXPECT_EQ(window.focusWidget(), screen.name);

            screen.type->showPopup();
            mouse::clickAt(*receiver, middleOf(*screen.type), 1000);
            EXPECT_FALSE(list->isVisible());
        }
    });
}

TEST_F(PopUpClicks, TabTakesTheChoiceAndGoesOn) {
    in(screen, [&] {
        screen.type->setFocus();
        screen.type->showPopup();
        QTest::keyClick(screen.type->view(), Qt::Key_Down);
        QTest::keyClick(screen.type->view(), Qt::Key_Tab);
        EXPECT_FALSE(QApplication::activePopupWidget());
        EXPECT_EQ(screen.type->currentText(), "Two");
        EXPECT_EQ(window.focusWidget(), screen.below);

        screen.isActive->setText("&Active");
        screen.type->setFocus();
        screen.type->showPopup();
        QTest::keyClick(screen.type->view(), Qt::Key_Down);
        QTest::keyClick(screen.type->view(), Qt::Key_A, Qt::AltModifier);  // and so does a command
        EXPECT_EQ(screen.type->currentText(), "Three");
        EXPECT_TRUE(screen.isActive->isChecked());
    });
}

// What only the mouse has passed over was not chosen.
TEST_F(PopUpClicks, OneBesideAListTakesWhatKeysHaveChosenThere) {
    auto* const save = new a_commandbutton("cmdSave", "Save");
    screen.layout()->addWidget(save);
    QStringList done;
    QObject::connect(save, &QPushButton::clicked, &screen,
                     [&] { done += "saves " + screen.type->currentText(); });
    screen.type->changed = [&] { done += "follows " + screen.type->currentText(); };
    const struct {
        QList<int> keys;
        bool isHovered;  // the last row, on the way to the click
        const QWidget* clicked;
        const char* done;
    } cases[] = {
        {{Qt::Key_T, Qt::Key_W}, false, save, "follows Two, saves Two"},
        {{Qt::Key_Down}, false, save, "follows Two, saves Two"},
        {{Qt::Key_Down}, true, save, "follows Two, saves Two"},
        {{Qt::Key_Down}, false, screen.name, "follows Two"},
        {{Qt::Key_Down}, false, screen.type, "follows Two"},  // its own arrow
        {{Qt::Key_Down}, false, &screen, "follows Two"},
        {{Qt::Key_Down, Qt::Key_Up}, true, save, "saves One"},
        {{}, true, save, "saves One"},
        {{}, true, screen.name, ""},
        {{Qt::Key_Down, Qt::Key_Escape}, false, save, "saves One"},
    };
    in(screen, [&] {
        for (const bool leadsOn : {false, true})
            for (const auto& [keys, isHovered, clicked, expected] : cases) {
                SCOPED_TRACE(testing::Message()
                             << keys.size() << isHovered << leadsOn << " " << expected);
                screen.type->closed = [&] {
                    if (leadsOn) screen.below->setFocus();
                };
                screen.type->setCurrentIndex(0);
                screen.type->setFocus();
                screen.type->showPopup();
                done.clear();
                QAbstractItemView& rows = *screen.type->view();
                QWindow& list = *rows.window()->windowHandle();
                for (const int key : keys)
                    QTest::keyClick(&rows, Qt::Key(key));
                if (isHovered) {
                    const QRect row = rows.visualRect(rows.model()->index(2, 0));
                    QTest::mouseMove(&list, rows.viewport()->mapTo(rows.window(), row.center()));
                    EXPECT_EQ(rows.currentIndex().row(), 2);
                }
                const QPoint place =
                    clicked == &screen ? screen.mapToGlobal(QPoint(2, 2)) : middleOf(*clicked);
                mouse::clickAt(list.isVisible() ? list : *window.windowHandle(), place, 1000);
                EXPECT_FALSE(list.isVisible());
                mouse::goesOn(0);
                EXPECT_EQ(done.join(", "), expected);
                if (clicked == screen.name) EXPECT_EQ(window.focusWidget(), screen.name);
            }
    });
}

TEST_F(PopUpClicks, TheSecondOfAPairOnAChoiceIsNotForWhatLiesBelow) {
    const auto choosesFromList = [&] {
        screen.type->showPopup();
        const QAbstractItemView& rows = *screen.type->view();
        const QRect row = rows.visualRect(rows.model()->index(2, 0));
        const QPoint place = rows.viewport()->mapToGlobal(row.center());
        mouse::clickAt(*rows.window()->windowHandle(), place, 10'000);
        return place;
    };
    const auto choosesDay = [&] {
        QPoint place;
        QTimer::singleShot(0, &screen, [&] {
            QWidget& calendar = *QApplication::activeModalWidget();
            place = middleOf(*calendar.findChild<QTableView*>()->viewport());
            mouse::clickAt(*calendar.windowHandle(), place, 10'000);
        });
        screen.date->cmdCalendar->click();
        return place;
    };
    in(screen, [&] {
        for (const std::function<QPoint()>& chooses :
             {std::function(choosesFromList), std::function(choosesDay)})
            for (const int pause : {50, 400, 1000}) {
                const QPoint place = chooses();
                ASSERT_TRUE(screen.below->rect().contains(screen.below->mapFromGlobal(place)));
                mouse::clickAt(*window.windowHandle(), place, pause);
                EXPECT_EQ(window.focusWidget() == screen.below, pause == 1000) << pause;
            }
        EXPECT_EQ(screen.type->currentText(), "Three");
        EXPECT_TRUE(screen.date->date().isValid());
    });
}

// As in the file chooser, whose list of names belongs to no window.
TEST_F(PopUpClicks, WhatPopsUpOverADialogTakesThem) {
    QDialog chooser(&window);
    QLineEdit file;
    QPushButton select("Select");
    auto* places = new QVBoxLayout(&chooser);
    places->addWidget(&select);
    places->addWidget(&file);
    QCompleter names({"january.csv", "june.csv"});
    file.setCompleter(&names);
    QObject::connect(&select, &QPushButton::clicked, &chooser, &QDialog::accept);

    QTimer::singleShot(100, &chooser, [&] {
        file.setFocus();
        const auto clicks = [&](const QWidget& control, QPoint place) {
            QTest::keyClicks(&file, "j");
            mouse::goesOn(600);  // he reads what is offered
            QWidget& list = *names.popup();
            list.setAttribute(Qt::WA_UnderMouse, list.isAncestorOf(&control));
            mouse::clickInStandstill({&control, place, Keyboard::keyboard().now(),
                                      QEvent::MouseButtonPress, list.windowHandle()});
            mouse::goesOn(100);
            EXPECT_FALSE(names.popup()->isVisible());
        };
        const QAbstractItemView& rows = *names.popup();
        clicks(*rows.viewport(), {9, rows.sizeHintForRow(0) + 3});
        EXPECT_EQ(file.text(), "june.csv");
        file.clear();
        clicks(select, {});
        if (chooser.isVisible()) chooser.reject();
    });
    waitFor(chooser);
    EXPECT_EQ(chooser.result(), QDialog::Accepted);
}

}  // namespace classes
