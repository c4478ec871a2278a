#include "at_desk.h"

#include <QAbstractButton>
#include <QTest>
#include <QTimer>

AtDesk::AtDesk() : desk(new classes::Desk) {
    window.setCentralWidget(desk);
    window.resize(1280, 900);
    window.show();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
}

QString AtDesk::selectNewClient(const QString& name) {
    const QString stem = user.makeClient(name);
    selectClient(stem);
    return stem;
}

void AtDesk::in(classes::a_form& screen, const std::function<void()>& steps) {
    EXPECT_FALSE(screen.isReleased()) << "it has refused to open";
    QTimer::singleShot(0, &screen, [&] {
        steps();
        screen.release();
    });
    screen.run();
}

void AtDesk::then(const std::function<void(classes::a_form&)>& steps) {
    auto* timer = new QTimer(desk);
    QObject::connect(timer, &QTimer::timeout, desk, [=, this, below = desk->top()] {
        classes::a_form* screen = desk->top();
        if (!screen || screen == below || screen->isReleased()) return;
        timer->stop();
        steps(*screen);
    });
    timer->start();
}

QWidget* AtDesk::control(const char* name) {
    QWidget* found = desk->top() ? desk->top()->findChild<QWidget*>(name) : nullptr;
    if (!found) found = window.findChild<QWidget*>(name);
    if (!found) throw std::logic_error(std::string("there is no control ") + name);
    return found;
}

void AtDesk::press(const char* name) {
    QWidget* button = control(name);
    // A box to tick ends with its text, wherever its room ends.
    const bool isTicked = button->inherits("QCheckBox") || button->inherits("QRadioButton");
    QTest::mouseClick(button, Qt::LeftButton, {},
                      isTicked ? QPoint(6, button->height() / 2) : QPoint());
}

void AtDesk::type(const char* name, const char* text) {
    control(name)->setFocus();
    type(text);
}

void AtDesk::type(const char* text) {
    for (; *text; ++text)
        QTest::keyClick(window.focusWidget(), *text);
}

void AtDesk::key(Qt::Key key, Qt::KeyboardModifiers with) {
    QTest::keyClick(window.focusWidget(), key, with);
}

QString AtDesk::text(const char* name) { return control(name)->property("text").toString(); }

std::string AtDesk::takeBackInEachBox() {
    QStringList names;
    for (QWidget* box : desk->top()->findChildren<QWidget*>()) {
        const auto* list = qobject_cast<classes::a_combobox*>(box);
        const bool isTypedInto =
            qobject_cast<classes::a_textbox*>(box) || qobject_cast<classes::a_editbox*>(box);
        if (!(list ? list->count() > 1 : isTypedInto) || !box->isEnabled() || !box->isVisible() ||
            box->property("readOnly").toBool())
            continue;
        box->setFocus();
        const auto& input = dynamic_cast<const classes::Input&>(*box);
        const tables::Value before = input.entry();
        list ? key(list->currentIndex() > 0 ? Qt::Key_Up : Qt::Key_Down) : type("7");
        EXPECT_NE(input.entry(), before) << box->objectName().toStdString();
        key(Qt::Key_Escape);
        const bool isTakenBack = input.entry() == before;
        if (isTakenBack) names << box->objectName();
        if (list) continue;
        key(Qt::Key_Z, Qt::ControlModifier);
        EXPECT_EQ(input.entry() != before, isTakenBack) << box->objectName().toStdString();
        if (isTakenBack) key(Qt::Key_Escape);
        EXPECT_EQ(input.entry(), before) << box->objectName().toStdString();
    }
    return names.join(' ').toStdString();
}
