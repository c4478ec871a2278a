#include "shell/main_window.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDeadlineTimer>
#include <QLayout>
#include <QScreen>
#include <QThread>
#include <QWindow>

#include "classes/toolbars.h"
#include "shell/app_menu.h"
#include "shell/configuration/config.h"
#include "shell/fileselected.h"
#include "shell/menu_bar.h"
#include "shell/quick_access.h"
#include "shell/shut_down.h"

namespace shell {

namespace {

MainWindow* theWindow = nullptr;

}  // namespace

MainWindow::MainWindow() : desk_(new classes::Desk(this)) {
    theWindow = this;
    setCentralWidget(desk_);
    connect(desk_, &classes::Desk::busy, this,
            [this](bool isBusy) { switchMenu(!isBusy && !isInOption_); });
    // Until it has a place of its own: with room for every screen, and for its title bar on a laptop.
    resize(QSize(1280, 768).boundedTo(screen()->availableSize() - QSize(24, 56)));
}

MainWindow::~MainWindow() { theWindow = nullptr; }

MainWindow& MainWindow::main() {
    Q_ASSERT(theWindow);
    return *theWindow;
}

MainWindow* MainWindow::ifAny() { return theWindow; }

void MainWindow::makeToolbar() {
    if (oMMToolbar) {
        removeToolBar(oMMToolbar);
        oMMToolbar->deleteLater();  // it may be in the middle of its own click
    }
    oMMToolbar = new classes::MainToolbar(APP_MENU);
    addToolBar(Qt::TopToolBarArea, oMMToolbar);
    oMMToolbar->setVisible(!isInOption_);
}

void MainWindow::makeMenu() { setMenuBar(new MenuBar(this, APP_MENU)); }

void MainWindow::makePanel() {
    if (panel_) panel_->hide(), panel_->deleteLater();
    desk_->setPanel(panel_ = new FILESELECTED(this));
    connect(panel_, &FILESELECTED::updated, this, [this] {
        if (pane()) pane()->load_treeview();
    });
}

void MainWindow::followSettings() {
    if (pane()) pane()->refresh_from_config();
    if (oMMToolbar) makeToolbar();
    if (panel_) makePanel();
}

void MainWindow::makePane() {
    const auto moreOptions = [this] {
        pane()->show();  // what is chosen there is seen on it
        layout()->activate();
        CONFIG("Quick Access Pane Options").run();
    };
    QUICK_ACCESS::open(*this, {runOptionCommand, [=] { runAsOption(moreOptions); }});
}

QUICK_ACCESS* MainWindow::pane() const {
    return findChild<QUICK_ACCESS*>(QString(), Qt::FindDirectChildrenOnly);
}

void MainWindow::switchMenu(bool works) {
    if (pane()) pane()->setEnabled(works);
    if (menuWidget()) menuWidget()->setEnabled(works);
}

void MainWindow::beginOption() {
    isInOption_ = true;
    switchMenu(false);
    if (oMMToolbar) oMMToolbar->hide();
    if (pane()) pane()->hide();
    layout()->activate();  // screens are centred in the room that this has made
}

void MainWindow::endOption() {
    isInOption_ = false;
    switchMenu(true);
    if (oMMToolbar) oMMToolbar->show();
    if (pane()) pane()->show();
    if (std::exchange(isToClose_, false)) closeSoon();
}

void MainWindow::setStarting(bool isStarting) {
    isStarting_ = isStarting;
    if (std::exchange(isToClose_, false)) closeSoon();
}

void MainWindow::open() {
    show();
    const QDeadlineTimer patience(1000);
    do {
        QCoreApplication::processEvents();
        if (windowHandle()->isExposed()) return;
        QThread::msleep(5);
    } while (!patience.hasExpired());
}

void MainWindow::showSelectedClient() {
    if (panel_) panel_->update_file_info();
}

void MainWindow::showPanel(bool visible) {
    if (panel_) panel_->setVisible(visible);
}

void MainWindow::end() {
    desk_->closeAll();
    closeSoon();
}

// Once the commands whose screens have closed have come to their end.
void MainWindow::closeSoon() {
    QMetaObject::invokeMethod(this, &QWidget::close, Qt::QueuedConnection);
}

// Messages are answered first; then screens close, the uppermost one before the others: each may have
// something to ask.
void MainWindow::closeEvent(QCloseEvent* event) {
    event->ignore();
    if (const QWidget* message = QApplication::activeModalWidget()) {
        // Without its window nobody could answer it, or end the program afterwards.
        connect(message, &QObject::destroyed, this, &MainWindow::closeSoon, Qt::UniqueConnection);
    } else if (classes::a_form* screen = desk_->top()) {
        screen->close();
        if (screen->isReleased()) closeSoon();
    } else if (isStarting_ || isInOption_) {
        isToClose_ = true;
    } else {
        shutDown();
        event->accept();
    }
}

void MainWindow::shutDown() {
    if (std::exchange(isShutDown_, true)) return;
    if (oMMToolbar) oMMToolbar->hide();
    ON_SHUTDOWN();
}

void MainWindow::quitAtOnce() {
    isShutDown_ = true;
    desk_->closeAll();
    QCoreApplication::exit(0);
}

void MainWindow::releaseParts() {
    showPanel(false);
    if (oMMToolbar) removeToolBar(oMMToolbar);
    if (pane()) pane()->release();
}

}  // namespace shell
