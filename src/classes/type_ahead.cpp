#include "classes/type_ahead.h"

#include <QBasicTimer>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QWindow>
#include <deque>
#include <memory>
#include <optional>

namespace classes {

namespace {

const QEventLoop* screensLoop = nullptr;  // none: that of the main window
int waitingScreen = 0, lastScreen = 0;    // numbers of screens that wait, or have waited, in a loop
bool isAtWork = false;
thread_local int handlers = 0;      // at work within that loop, one inside the other
std::weak_ptr<bool> chosenCommand;  // until it begins

// The event at hand comes from the loop itself, not from the middle of some work.
bool isAtRest() { return handlers == 1; }
bool isChangingScreens() {
    return !chosenCommand.expired() || (screensLoop && !screensLoop->isRunning());
}

bool isModifier(int key) {
    return key == Qt::Key_Shift || key == Qt::Key_Control || key == Qt::Key_Alt ||
           key == Qt::Key_AltGr || key == Qt::Key_Meta;
}

// Or of what else points, and of the close box.
bool isOfMouse(QEvent::Type type) {
    switch (type) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseMove:
        case QEvent::Wheel:
        case QEvent::TouchBegin:
        case QEvent::TouchUpdate:
        case QEvent::TouchEnd:
        case QEvent::TabletPress:
        case QEvent::TabletRelease:
        case QEvent::DragEnter:
        case QEvent::Drop:
        case QEvent::Close:
            return true;
        default:
            return false;
    }
}

struct {
    int key = 0;
    quint64 at = 0;
} released;

class KeptKeys : public QObject {
   public:
    bool isEmpty() const { return keys_.empty(); }
    void clear() { keys_.clear(); }
    void add(QWindow& window, const QKeyEvent& key) {
        keys_.push_back({key.key(), key.modifiers(), key.text(), type_ahead::isRepeated(key),
                         isAtWork ? std::optional(waitingScreen) : std::nullopt});
        window_ = &window;
        timer_.start(1, this);
    }

   private:
    struct Key {
        int key;
        Qt::KeyboardModifiers modifiers;
        QString text;
        bool isRepeated;
        std::optional<int> onlyFor;
    };

    // When a question has closed, the system takes a moment to give the keys to the window below.
    QWindow* receiver() const {
        for (QWindow* window : {window_.data(), QGuiApplication::focusWindow()})
            if (window && window->isVisible()) return window;
        return nullptr;
    }

    // One key at a time: it may open or close a screen itself.
    void timerEvent(QTimerEvent*) override {
        if (keys_.empty()) return timer_.stop();
        const QPointer window = receiver();
        if (!window || isAtWork || !isAtRest() || isChangingScreens()) return;
        const Key key = keys_.front();
        keys_.pop_front();
        if (key.onlyFor.value_or(waitingScreen) != waitingScreen) return;
        timer_.start(1, this);  // anew, or it would not run in a screen that this key opens
        for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            QKeyEvent event(type, key.key, key.modifiers, key.text, key.isRepeated);
            if (window) QCoreApplication::sendEvent(window, &event);
        }
    }

    std::deque<Key> keys_;
    QPointer<QWindow> window_;  // to which the last of them came
    QBasicTimer timer_;
};

KeptKeys& keptKeys() {
    static QPointer<KeptKeys> keys;
    if (!keys) (keys = new KeptKeys)->setParent(qApp);
    return *keys;
}

}  // namespace

void runLater(QObject& context, std::function<void()> command) {
    auto chosen = std::make_shared<bool>();
    chosenCommand = chosen;
    const auto run = [chosen, command = std::move(command)] {
        chosenCommand.reset();
        command();
    };
    QMetaObject::invokeMethod(&context, run, Qt::QueuedConnection);
}

namespace type_ahead {

Handling::Handling() { ++handlers; }
Handling::~Handling() { --handlers; }

AtWork::AtWork() { isAtWork = true; }
AtWork::~AtWork() { isAtWork = false; }

Waiting::Waiting(const QEventLoop& loop)
    : outerLoop_(std::exchange(screensLoop, &loop)),
      outerScreen_(std::exchange(waitingScreen, ++lastScreen)),
      outerHandlers_(std::exchange(handlers, 0)) {}

Waiting::~Waiting() {
    screensLoop = outerLoop_;
    waitingScreen = outerScreen_;
    handlers = outerHandlers_;
}

int screenNumber() { return waitingScreen; }

// X11 repeats a held key by letting it up and pressing it in the same moment. Where the two arrive one
// after the other, Qt takes them for real ones.
bool isRepeated(const QKeyEvent& key) {
    static const bool isX11 = QGuiApplication::platformName() == "xcb";
    return key.isAutoRepeat() ||
           (isX11 && key.key() == released.key && key.timestamp() == released.at);
}

bool keeps(QObject& receiver, QEvent& event) {
    if (!receiver.isWindowType()) return false;
    if (event.type() == QEvent::KeyRelease) {
        const auto& key = static_cast<const QKeyEvent&>(event);
        released = {key.key(), key.timestamp()};
    }
    if (event.type() == QEvent::WindowBlocked) keptKeys().clear();
    if (isAtWork && isOfMouse(event.type())) {
        event.ignore();
        return true;
    }
    if (event.type() != QEvent::KeyPress && event.type() != QEvent::ShortcutOverride) return false;
    auto& window = static_cast<QWindow&>(receiver);
    // An open list closes as soon as it is asked about Esc: then that key has done its work.
    static QPointer<QWindow> asked;
    if (event.type() == QEvent::ShortcutOverride)
        asked = window.isVisible() ? &window : nullptr;
    else if (asked == &window && !window.isVisible())
        return true;
    const bool isEarly = isAtWork || (isAtRest() && (isChangingScreens() || !keptKeys().isEmpty()));
    if (window.isVisible() && !isEarly) return false;

    // An access key that is taken here comes again as an ordinary key. Alt alone would call the menu.
    event.accept();
    const auto& key = static_cast<QKeyEvent&>(event);
    if (event.type() == QEvent::KeyPress && !isModifier(key.key())) keptKeys().add(window, key);
    return true;
}

}  // namespace type_ahead

}  // namespace classes
