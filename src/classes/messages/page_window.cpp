#include "classes/messages/page_window.h"

#include <QDialog>
#include <QTextBrowser>
#include <QVBoxLayout>

#include "classes/desk.h"
#include "platform/desktop.h"
#include "tables/file.h"

namespace classes {

namespace {

// It blocks nothing, and Esc closes it.
QDialog* makePageWindow(QWidget* parent) {
    auto* window = new QDialog(parent);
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

}  // namespace

void openPage(const QString& file) {
    const QString page = tables::actualPath(file);
    if (platform::isOpened(platform::GO_URL(page))) return;
    QWidget* const parent = Desk::desk().window();
    auto* window = parent->findChild<QDialog*>("help");
    if (!window) window = makePageWindow(parent);
    window->findChild<QTextBrowser*>()->setSource(QUrl::fromLocalFile(page),
                                                  QTextDocument::HtmlResource);
    window->show();
    window->raise();
    window->activateWindow();
}

}  // namespace classes
