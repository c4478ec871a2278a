#include "shell/main_window.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QLabel>
#include <QThread>
#include <QVBoxLayout>
#include <QWindow>

#include "classes/toolbars.h"
#include "core/dates.h"
#include "core/selected_client.h"
#include "shell/app_menu.h"
#include "shell/command.h"
#include "shell/menu_bar.h"
#include "shell/shut_down.h"

namespace shell {

namespace {

MainWindow* theWindow = nullptr;

}  // namespace

MainWindow::MainWindow() : desk_(new classes::Desk(this)), panel_(new QWidget) {
    theWindow = this;
    auto* lines = new QVBoxLayout(panel_);
    lines->addStretch();
    const auto addLine = [&](const char* name, double size) {
        auto* line = new QLabel;
        line->setObjectName(name);
        line->setTextFormat(Qt::PlainText);
        line->setAlignment(Qt::AlignCenter);
        line->setWordWrap(true);
        QFont font = line->font();
        font.setPointSizeF(font.pointSizeF() * size);
        line->setFont(font);
        lines->addWidget(line);
        return line;
    };
    company_ = addLine("lblClient", 2);
    yearEnd_ = addLine("txtYr_End", 1.2);
    file_ = addLine("txtFolder", 1);
    lines->addStretch();
    desk_->setPanel(panel_);
    setCentralWidget(desk_);
    connect(desk_, &classes::Desk::busy, this,
            [this](bool isBusy) { switchMenu(!isBusy && !isInOption_); });
    resize(1024, 768);
    showSelectedClient();
}

MainWindow::~MainWindow() { theWindow = nullptr; }

MainWindow& MainWindow::main() {
    Q_ASSERT(theWindow);
    return *theWindow;
}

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

void MainWindow::switchMenu(bool works) {
    if (menuWidget()) menuWidget()->setEnabled(works);
}

void MainWindow::beginOption() {
    isInOption_ = true;
    switchMenu(false);
    if (oMMToolbar) oMMToolbar->hide();
    layout()->activate();  // screens are centred in the room that this has made
}

void MainWindow::endOption() {
    isInOption_ = false;
    switchMenu(true);
    if (oMMToolbar) oMMToolbar->show();
}

void MainWindow::open() {
    showMaximized();
    const QDeadlineTimer patience(1000);
    do {
        QCoreApplication::processEvents();
        if (windowHandle()->isExposed()) return;
        QThread::msleep(5);
    } while (!patience.hasExpired());
}

void MainWindow::showSelectedClient() {
    const core::SelectedClient& client = core::selectedClient();
    const QString yearEnd = core::SayDate(client.gdYr_End, 1);
    company_->setText(client.glFileSelected ? client.gcCompany : "No Client File Selected");
    yearEnd_->setText(client.glFileSelected ? "Year End:  " + yearEnd : QString());
    file_->setText(client.gcFileSelected);
    if (client.glFileSelected) setWindowTitle("ZORVANE  - " + client.gcCompany + " - " + yearEnd);
}

void MainWindow::end() {
    desk_->closeAll();
    // Once the commands that had opened them have come to their end.
    QMetaObject::invokeMethod(this, &QWidget::close, Qt::QueuedConnection);
}

// Screens close first, the uppermost one before the others: each may have something to ask.
void MainWindow::closeEvent(QCloseEvent* event) {
    if (classes::a_form* screen = desk_->top()) {
        event->ignore();
        screen->close();
        if (screen->isReleased())
            QMetaObject::invokeMethod(this, &QWidget::close, Qt::QueuedConnection);
        return;
    }
    runCommand(ON_SHUTDOWN);
    event->accept();
}

}  // namespace shell
