#include "shell/help.h"

#include <QDialog>
#include <QTextBrowser>
#include <QVBoxLayout>

#include "core/documents.h"
#include "core/files.h"
#include "platform/desktop.h"
#include "platform/folders.h"
#include "shell/main_window.h"

namespace shell {

namespace {

// It blocks nothing, and Esc closes it.
QDialog* makeHelpWindow() {
    auto* window = new QDialog(&MainWindow::main());
    window->setObjectName("help");
    auto* text = new QTextBrowser;
    text->setFrameShape(QFrame::NoFrame);
    text->document()->setDocumentMargin(24);
    auto* lines = new QVBoxLayout(window);
    lines->setContentsMargins({});
    lines->addWidget(text);
    // The pages lead to each other.
    QObject::connect(text, &QTextBrowser::sourceChanged, window,
                     [=] { window->setWindowTitle(text->documentTitle()); });
    window->resize(960, 640);  // room for the tutorial's pictures
    return window;
}

void showInOwnWindow(const QString& page) {
    auto* window = MainWindow::main().findChild<QDialog*>("help");
    if (!window) window = makeHelpWindow();
    window->findChild<QTextBrowser*>()->setSource(QUrl::fromLocalFile(page),
                                                  QTextDocument::HtmlResource);
    window->show();
    window->raise();
    window->activateWindow();
}

}  // namespace

void openHelp() {
    const QString page = platform::programFolder() + "ZRV.HTM";
    for (const QString& file : {platform::programFolder() + "ZRV.CHM", page})
        if (core::exists(file) && platform::isOpened(platform::GO_URL(file))) return;
    if (core::exists(page))
        showInOwnWindow(page);
    else
        core::showLocation(page);  // says that it is gone
}

}  // namespace shell
