#include "classes/messages/page_window.h"

#include <QDialog>
#include <QScreen>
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
    return window;
}

// It explains the screens of the main window, which stand in its middle: so it takes the room beside the
// window, or the right end of the display.
void placeBeside(const QWidget& main, QWidget& page) {
    const QRect display = main.screen()->availableGeometry(), taken = main.frameGeometry();
    const int right = display.right() - taken.right(), left = taken.left() - display.left();
    constexpr int LeastWidth = 480;
    QRect place = display;
    if (std::max(left, right) >= LeastWidth)
        right > left ? place.setLeft(taken.right() + 1) : place.setRight(taken.left() - 1);
    else
        place.setLeft(display.right() - std::max(LeastWidth, display.width() / 3));
    page.setGeometry(place);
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
    if (!window->isVisible()) placeBeside(*parent, *window);
    window->show();
    window->raise();
    window->activateWindow();
}

}  // namespace classes
