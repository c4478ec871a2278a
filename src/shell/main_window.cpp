#include "shell/main_window.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QLabel>
#include <QThread>
#include <QVBoxLayout>
#include <QWindow>

#include "core/dates.h"
#include "core/selected_client.h"
#include "shell/command.h"
#include "shell/shut_down.h"

namespace shell {

MainWindow::MainWindow() {
    auto* middle = new QWidget(this);
    auto* lines = new QVBoxLayout(middle);
    lines->addStretch();
    const auto addLine = [&](const char* name, double size) {
        auto* line = new QLabel(middle);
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
    setCentralWidget(middle);
    resize(1024, 768);
    showSelectedClient();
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

void MainWindow::closeEvent(QCloseEvent* event) {
    runCommand(ON_SHUTDOWN);
    event->accept();
}

}  // namespace shell
