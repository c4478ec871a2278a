#include "classes/messages/notice.h"

#include <QApplication>
#include <QEvent>
#include <QMainWindow>
#include <QTimer>
#include <QToolTip>

namespace classes {

using Kind = core::Asking::Notice;

Notice::Notice(QMainWindow& window) : QLabel(&window), window_(window) {
    setObjectName("notice");
    setTextFormat(Qt::PlainText);
    setPalette(QToolTip::palette());
    setBackgroundRole(QPalette::ToolTipBase);
    setForegroundRole(QPalette::ToolTipText);
    setAutoFillBackground(true);
    setFrameStyle(QFrame::Box | QFrame::Plain);
    setMargin(8);
    setAttribute(Qt::WA_TransparentForMouseEvents);
    hide();
    qApp->installEventFilter(this);
}

void Notice::say(const QString& text, Kind kind) {
    kind_ = kind;
    setText(text.trimmed());
    place();
    show();
    raise();
    repaint();
    // The key or click that led here may still be on its way from one control to the next.
    goesAtNextInput_ = false;
    QMetaObject::invokeMethod(
        this, [this] { goesAtNextInput_ = kind_ == Kind::Passing; }, Qt::QueuedConnection);
}

void Notice::sayAndWait(const QString& text, std::optional<std::chrono::seconds> time) {
    say(text, Kind::Staying);
    QEventLoop loop;
    waiting_ = &loop;
    if (time) QTimer::singleShot(*time, &loop, &QEventLoop::quit);
    loop.exec();
    hide();
}

void Notice::stopWaiting() {
    if (waiting_) waiting_->quit();
}

// Below menu and toolbars, which stay usable.
void Notice::place() {
    const QWidget* middle = window_.centralWidget();
    const QRect room = middle ? middle->geometry() : window_.rect();
    const int widest = std::max(room.width() * 2 / 3, 200);
    setWordWrap(false);
    if (sizeHint().width() > widest) {
        setWordWrap(true);
        resize(widest, heightForWidth(widest));
    } else {
        resize(sizeHint());
    }
    move(room.right() - width() - 8, room.top() + 8);
}

bool Notice::eventFilter(QObject* receiver, QEvent* event) {
    switch (event->type()) {
        case QEvent::Resize:
            if (receiver == &window_ && isVisible()) place();
            break;
        case QEvent::ShortcutOverride:
        case QEvent::KeyPress:
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
            if (waiting_) {
                // What ends the waiting does nothing else. An access key that is taken here comes
                // again as an ordinary key.
                event->accept();
                if (event->type() != QEvent::ShortcutOverride) waiting_->quit();
                return true;
            }
            if (goesAtNextInput_) hide();
            break;
        default:
            break;
    }
    return QLabel::eventFilter(receiver, event);
}

}  // namespace classes
