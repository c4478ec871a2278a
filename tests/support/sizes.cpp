#include "sizes.h"

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QDir>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenuBar>
#include <QTabWidget>
#include <QTest>
#include <QTimer>

#include "classes/desk.h"
#include "classes/toolbars.h"
#include "core/configuration/settings.h"

namespace {

std::string nameOf(const QWidget& widget) {
    const QVariant text = widget.property("text");
    return (widget.objectName() + " (" + widget.metaObject()->className() + ") " + text.toString())
        .toStdString();
}

bool isCutOff(const QWidget& widget) {
    if (auto* box = qobject_cast<const QLineEdit*>(&widget))
        return box->fontMetrics().horizontalAdvance(box->displayText()) > box->width() - 6;
    auto* label = qobject_cast<const QLabel*>(&widget);
    if (label && label->wordWrap()) return label->heightForWidth(label->width()) > label->height();
    if (!label && !qobject_cast<const QAbstractButton*>(&widget)) return false;
    // A sunken or raised frame may shrink by a few pixels, a text may not.
    const QString text = widget.property("text").toString();
    const QSize needed = widget.fontMetrics().size(Qt::TextShowMnemonic, text);
    return needed.width() > widget.width() || needed.height() > widget.height();
}

void check(const QWidget& container) {
    QList<QWidget*> seen;
    for (QWidget* child : container.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly)) {
        if (!child->isVisible() || child->isWindow()) continue;
        EXPECT_FALSE(isCutOff(*child)) << "cut off: " << nameOf(*child);
        EXPECT_TRUE(container.rect().contains(child->geometry()))
            << "stands out: " << nameOf(*child);
        for (const QWidget* other : seen)
            EXPECT_FALSE(other->geometry().intersects(child->geometry()))
                << nameOf(*child) << " covers " << nameOf(*other);
        seen += child;
        if (auto* pages = qobject_cast<QTabWidget*>(child))
            check(*pages->currentWidget());
        else if (child->inherits("classes::a_container") || child->inherits("QGroupBox"))
            check(*child);
    }
}

struct LaptopWindow : QMainWindow {
    LaptopWindow() {
        auto* desk = new classes::Desk;
        setCentralWidget(desk);
        menuBar()->addMenu("&File");
        const bool hadWords = std::exchange(core::settings().glWToolbar, true);
        classes::MainToolbar toolbar({});
        core::settings().glWToolbar = hadWords;
        addToolBar(&toolbar);
        resize(1280, 640);
        show();
        room = desk->maximumViewportSize();
        EXPECT_TRUE(QTest::qWaitForWindowActive(this));  // pictures show where the cursor is
    }
    // Below the menu and a toolbar with words. A screen without a toolbar has no more, since it may be
    // opened from one that has.
    QSize room;
};

void keepPicture(QWidget& widget, const QString& name) {
    const QString folder = qEnvironmentVariable("ZRV_SHOTS");
    if (!folder.isEmpty()) widget.grab().save(QDir(folder).filePath(name + ".png"));
}

void expectToFit(const QWidget& screen, const QSize& room) {
    const QSize size = screen.size();
    const QSize most = room.shrunkBy(screen.parentWidget()->contentsMargins());
    EXPECT_TRUE(size.boundedTo(most) == size)
        << screen.objectName().toStdString() << " is " << size.width() << " x " << size.height()
        << " inside its frame; a main window of 1280 x 640 has room for " << most.width() << " x "
        << most.height();
}

}  // namespace

void expectRoomForAll(const std::function<std::unique_ptr<classes::a_form>()>& make) {
    const int before = core::settings().gnDefSS;
    for (int percent : {92, 100, 125, 160}) {
        SCOPED_TRACE(percent);
        core::settings().gnDefSS = percent;
        LaptopWindow window;
        const std::unique_ptr<classes::a_form> screen = make();
        QTimer::singleShot(0, screen.get(), [&] {
            if (percent == 100) {
                expectToFit(*screen, window.room);
                keepPicture(window, screen->objectName() + "-laptop");
            }
            auto* pages = screen->findChild<classes::a_pageframe*>();
            for (int page = 0; page < (pages ? pages->count() : 1); ++page) {
                if (pages && !pages->isTabEnabled(page)) continue;
                if (pages) pages->setCurrentIndex(page);
                check(*screen);
                keepPicture(
                    *screen->parentWidget(),
                    QString("%1-%2-%3").arg(screen->objectName()).arg(percent).arg(page + 1));
            }
            screen->release();
        });
        screen->run();
    }
    core::settings().gnDefSS = before;
}
