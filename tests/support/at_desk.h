// A new user in front of an empty desk, for tests of screens.
//
//     struct Journals : AtDesk {};
//     TEST_F(Journals, OneIsAdded) {
//         const QString stem = selectNewClient();
//         FILE_JOURNALS_ADD_EDIT screen;
//         in(screen, [&] { press("cmdAdd"), type("txtDesc", "Payroll"), press("cmdAdd"); });
//     }
#pragma once

#include <gtest/gtest.h>

#include <QMainWindow>
#include <functional>

#include "classes/desk.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/desktop.h"

struct AtDesk : testing::Test {
    AtDesk();

    QString selectNewClient(const QString& name = "ABC");  // as NewUser makes him; answers the stem

    // Opens the screen, does this in it, and closes it.
    void in(classes::a_form& screen, const std::function<void()>& steps);
    // Does this in the next screen that opens, which it has to close. Several follow each other.
    void then(const std::function<void(classes::a_form&)>& steps);

    // Controls by their names: of the uppermost screen, else of toolbars and the screens below.
    QWidget* control(const char* name);  // throws where there is none
    template <class Control>
    Control* control(const char* name) {
        return &dynamic_cast<Control&>(*control(name));
    }
    void press(const char* name);
    void type(const char* name, const char* text);
    void type(const char* text);  // where the cursor is, key by key; \t is Tab, \r Enter
    void key(Qt::Key key, Qt::KeyboardModifiers with = {});
    QString text(const char* name);
    // Changes what stands in each box of the uppermost screen, and answers the names of those where Esc takes that back.
    // Expects Ctrl+Z to bring back what was typed there, and to take it back in the others.
    std::string takeBackInEachBox();

    NewUser user;
    Answers answers;
    NotedDesktop desktop;
    QMainWindow window;
    classes::Desk* const desk;
};
