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

// It blocks nothing, and Esc closes it. While it covers an end of the main window, whose screens it explains,
// these keep to the rest.
class PageWindow : public QDialog {
   public:
    explicit PageWindow(QWidget* main);
    void openBeside();

   private:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* main, QEvent* event) override;
    void followMove(const QEvent& event) const;
    void makeRoom() const;
};

PageWindow::PageWindow(QWidget* main) : QDialog(main) {
    setObjectName("help");
    main->installEventFilter(this);
    auto* text = new QTextBrowser;
    text->setFrameShape(QFrame::NoFrame);
    text->document()->setDocumentMargin(24);
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins({});
    lines->addWidget(text);
    // The pages lead to each other.
    connect(text, &QTextBrowser::sourceChanged, this,
            [=, this] { setWindowTitle(text->documentTitle()); });
}

// In the room beside the main window, or at the right end of the display.
void PageWindow::openBeside() {
    const QWidget& main = *parentWidget();
    const QRect display = main.screen()->availableGeometry(), taken = main.frameGeometry();
    const int right = display.right() - taken.right(), left = taken.left() - display.left();
    constexpr int LeastWidth = 480;
    QRect place = display;
    if (std::max(left, right) >= LeastWidth)
        right > left ? place.setLeft(taken.right() + 1) : place.setRight(taken.left() - 1);
    else
        place.setLeft(display.right() - std::max(LeastWidth, display.width() / 3));
    place.setTop(place.top() + main.geometry().top() - taken.top());  // below a title bar like its
    setGeometry(place);
}

void PageWindow::makeRoom() const {
    QWidget& main = *parentWidget();
    const QRect whole = main.geometry();
    const QRect covered = isVisible() ? frameGeometry() & whole : QRect();
    const bool isAside =
        covered.height() > whole.height() / 2 && covered.width() < whole.width() * 2 / 3;
    main.setContentsMargins(isAside && covered.left() == whole.left() ? covered.width() : 0, 0,
                            isAside && covered.right() == whole.right() ? covered.width() : 0, 0);
}

void PageWindow::followMove(const QEvent& event) const {
    for (const QEvent::Type type : {QEvent::Move, QEvent::Resize, QEvent::Show, QEvent::Hide})
        if (event.type() == type) makeRoom();
}

bool PageWindow::event(QEvent* event) {
    const bool isDone = QDialog::event(event);
    followMove(*event);
    return isDone;
}

bool PageWindow::eventFilter(QObject*, QEvent* event) {
    followMove(*event);
    return false;
}

}  // namespace

void openPage(const QString& file) {
    const QString page = tables::actualPath(file);
    if (platform::isOpened(platform::GO_URL(page))) return;
    QWidget* const parent = Desk::desk().window();
    auto* window = static_cast<PageWindow*>(parent->findChild<QDialog*>("help"));
    if (!window) window = new PageWindow(parent);
    window->findChild<QTextBrowser*>()->setSource(QUrl::fromLocalFile(page),
                                                  QTextDocument::HtmlResource);
    if (!window->isVisible()) window->openBeside();
    window->show();
    window->raise();
    window->activateWindow();
}

}  // namespace classes
