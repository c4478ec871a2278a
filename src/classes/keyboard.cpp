#include "classes/keyboard.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QKeyEvent>
#include <QScopeGuard>
#include <QThread>
#include <QTimer>

#include "classes/pop_up_clicks.h"
#include "platform/keys_of_closed_windows.h"
#include "platform/system_keys.h"

namespace classes {

namespace {

thread_local int levelAtWork = 0;  // of loops, in which an event is being handled
int screen = 0, lastScreen = 0;  // numbers of screens that wait, or have waited; 0: the main window
int works = 0, rests = 0;        // that live
std::weak_ptr<bool> chosenCommand;  // until it begins

bool isOfMouse(QEvent::Type type) {
    switch (type) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseMove:
        case QEvent::Wheel:
            return true;
        default:
            return false;
    }
}

// Or of what else points, and of the close box.
bool isOfAnyPointer(QEvent::Type type) {
    switch (type) {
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
            return isOfMouse(type);
    }
}

std::unique_ptr<QKeyEvent> copyOf(const QKeyEvent& key, bool isRepeated) {
    auto copy = std::make_unique<QKeyEvent>(
        key.type(), key.key(), key.modifiers(), key.nativeScanCode(), key.nativeVirtualKey(),
        key.nativeModifiers(), key.text(), isRepeated, quint16(key.count()));
    copy->setTimestamp(key.timestamp());
    return copy;
}

// What pops up over a dialog is no child of it: the names that its box offers to complete what is typed, for one.
bool isOpen(const QWindow* window) {
    if (!window || !window->isVisible()) return false;
    if (window->type() == Qt::Popup) return true;
    const QWidget* dialog = QApplication::activeModalWidget();
    if (!dialog) return true;
    const QWindow* const modal = dialog->windowHandle();
    return window == modal || modal->isAncestorOf(window, QWindow::IncludeTransients);
}

// None while the system is still about to give the keyboard to a window that has opened, or to the one
// below a window that has closed.
QWindow* windowWithCursor(QWindow* typedIn) {
    if (const QWidget* list = QApplication::activePopupWidget()) return list->windowHandle();
    QWindow* const focus = QGuiApplication::focusWindow();
    if (isOpen(focus)) return focus;
    return isOpen(typedIn) ? typedIn : nullptr;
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

Keyboard::Handling::Handling()
    : isFromLoop(QThread::currentThread()->loopLevel() > levelAtWork),
      outerLevel_(std::exchange(levelAtWork, QThread::currentThread()->loopLevel())) {}
Keyboard::Handling::~Handling() { levelAtWork = outerLevel_; }

int Keyboard::screenNumber() { return screen; }
Keyboard::Screen::Screen() : outer_(std::exchange(screen, ++lastScreen)) {}
Keyboard::Screen::~Screen() { screen = outer_; }

Keyboard::AtWork::AtWork() { ++works; }
Keyboard::AtWork::~AtWork() { --works; }

Keyboard::Rest::Rest() { ++rests; }
Keyboard::Rest::~Rest() { --rests; }

Keyboard::SystemWindow::SystemWindow() {
    QObject::connect(&timer_, &QTimer::timeout, &keyboard(), &Keyboard::passKeysOn);
    if (keyboard().system == System::Windows) timer_.start(10);
}

Keyboard& Keyboard::keyboard() {
    static QPointer<Keyboard> theKeyboard;
    if (!theKeyboard) {
        const QString platform = QGuiApplication::platformName();
        theKeyboard = new Keyboard(platform == "xcb"       ? System::X11
                                   : platform == "windows" ? System::Windows
                                                           : System::Other);
        theKeyboard->setParent(qApp);
    }
    return *theKeyboard;
}

bool Keyboard::isFree() { return works == 0 && rests == 0 && chosenCommand.expired(); }

// A loop that goes on tells it before each of its rounds; one that has ended begins none any more. So a key
// never comes to a screen that is about to close.
Keyboard::Keyboard(System system) : system(system), passOn(platform::passToSystemWindow) {
    sinceBegin_.start();
    connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, this,
            &Keyboard::handOut);
    if (system == System::X11) platform::keepKeysOfClosedWindows();
}

void Keyboard::giveTo(QWidget& window) {
    window.activateWindow();
    next_ = &window;
    // A window manager may have reasons not to.
    QTimer::singleShot(500, this, [this] { next_ = nullptr; });
}

// An event is handled later than it was made, and never earlier.
void Keyboard::noteTime(quint64 ofEvent) {
    if (ofEvent == 0 || (begin_ && between(now(), ofEvent) <= 0)) return;
    begin_ = ofEvent - quint64(sinceBegin_.elapsed());
}

// X11 counts the time in 32 bits.
int Keyboard::between(quint64 earlier, quint64 later) {
    return int(quint32(later) - quint32(earlier));
}

// What is typed behind a click is for the place of that.
Keyboard::Keys Keyboard::following() const {
    Keys keys;
    for (const Turn& turn : turns_) {
        const QEvent::Type type = turn.event->type();
        if (type == QEvent::MouseButtonPress || type == QEvent::MouseButtonDblClick) break;
        if (type != QEvent::KeyPress) continue;
        const auto& key = static_cast<const QKeyEvent&>(*turn.event);
        if (key.key() != Qt::Key_Shift) keys.push_back(&key);
    }
    return keys;
}

bool Keyboard::takes(QObject& receiver, QEvent& event, const Handling& handling) {
    if (receiver.isWindowType() &&
        keyboard().keeps(static_cast<QWindow&>(receiver), event, handling))
        return true;
    if (event.type() == QEvent::InputMethod) {
        if (handling.isFromLoop &&
            keyboard().keepsComposed(static_cast<const QInputMethodEvent&>(event)))
            return true;
        keyboard().noteComposed();
    }
    if (event.type() == QEvent::MouseButtonPress) keyboard().isInText_ = false;
    const bool isPressed =
        event.type() == QEvent::KeyPress || event.type() == QEvent::ShortcutOverride;
    return isPressed && keyboard().isStray(receiver, static_cast<const QKeyEvent&>(event));
}

bool Keyboard::keeps(QWindow& window, QEvent& event, const Handling& handling) {
    if (&event == atTurn_) return false;
    platform::Stroke stroke;
    if (event.isInputEvent()) {
        auto& input = static_cast<QInputEvent&>(event);
        noteTime(input.timestamp());
        stroke = platform::strokeOf(input);
        input.setTimestamp(input.timestamp() - std::min(input.timestamp(), stroke.waited));
    }
    const bool isAtWork = works > 0;
    if (isAtWork && isOfAnyPointer(event.type()) && !hasTurn(event)) {
        event.ignore();
        return true;
    }
    if (!handling.isFromLoop && !isAtWork) return false;
    switch (event.type()) {
        case QEvent::ShortcutOverride:  // it comes again as a key, and is asked about then
            event.accept();
            return true;
        case QEvent::KeyPress:
        case QEvent::KeyRelease: {
            const auto& key = static_cast<const QKeyEvent&>(event);
            addKey(*copyOf(key, stroke.isHeld.value_or(key.isAutoRepeat())), &window);
            return true;
        }
        default:
            break;
    }
    // A click waits for the keys that were pressed before it.
    const bool followsKeys =
        isOfMouse(event.type()) && !turns_.empty() && windowWithCursor(turns_.front().window);
    if (!followsKeys && !hasTurn(event)) return false;
    add(std::unique_ptr<QInputEvent>(static_cast<const QInputEvent&>(event).clone()), &window);
    return true;
}

bool Keyboard::hasTurn(const QEvent& click) const {
    return &click != atTurn_ && (click.type() == QEvent::MouseButtonPress ||
                                 click.type() == QEvent::MouseButtonRelease ||
                                 click.type() == QEvent::MouseButtonDblClick);
}

bool Keyboard::isInClick() const {
    const auto next =
        std::ranges::find_if(turns_, [this](const Turn& turn) { return hasTurn(*turn.event); });
    return next != turns_.end() && next->event->type() == QEvent::MouseButtonRelease;
}

void Keyboard::addKey(const QKeyEvent& key, QWindow* window) {
    const bool isRelease = key.type() == QEvent::KeyRelease;
    const bool isAgain = !isRelease && system == System::X11 && key.key() == releasedKey_ &&
                         key.timestamp() == releasedAt_;
    if (isRelease) {
        releasedKey_ = key.key();
        releasedAt_ = key.timestamp();
    }
    // Then it was not let up either.
    if (isAgain && !turns_.empty() && turns_.back().event->type() == QEvent::KeyRelease)
        turns_.back().event = copyOf(static_cast<const QKeyEvent&>(*turns_.back().event), true);
    add(copyOf(key, key.isAutoRepeat() || isAgain),
        QGuiApplication::focusWindow() ? nullptr : window);
}

// A letter that is composed, with a dead key for one, is a key like all others. X11 has it ready before Qt has
// handed out those that were typed earlier.
bool Keyboard::keepsComposed(const QInputMethodEvent& letters) {
    if (system != System::X11 || letters.commitString().isEmpty()) return false;
    for (const char32_t letter : letters.commitString().toUcs4()) {
        auto key = std::make_unique<QKeyEvent>(QEvent::KeyPress, 0, Qt::NoModifier,
                                               QString::fromUcs4(&letter, 1));
        key->setTimestamp(platform::latestKeyAt());
        add(std::move(key), nullptr);
    }
    return true;
}

void Keyboard::add(std::unique_ptr<QInputEvent> event, QWindow* window) {
    if (event->timestamp() == 0) event->setTimestamp(now());
    auto place = turns_.end();
    // Windows keeps their order, and its times are not known of all.
    while (system != System::Windows && place != turns_.begin() &&
           between(event->timestamp(), (place - 1)->event->timestamp()) > 0)
        --place;
    Turn turn{std::move(event), window, works > 0 ? std::optional(screen) : std::nullopt};
    if (const auto* mouse = dynamic_cast<const QMouseEvent*>(turn.event.get())) {
        turn.place = mouse->globalPosition();
        turn.isBeside = !window->geometry().contains(turn.place.toPoint());
    }
    turns_.insert(place, std::move(turn));
}

// A drop-down list gets what is clicked beside it, and a message as well (platform/keys_of_closed_windows.h). When it
// has closed by then, the window there was meant.
QWindow* Keyboard::clicked(const Turn& turn) {
    const bool isThere = turn.window && turn.window->isVisible();
    if (turn.isBeside && !isThere) return QGuiApplication::topLevelAt(turn.place.toPoint());
    const bool isBlocked =
        turn.isBeside && turn.window->isModal() && turn.event->type() != QEvent::MouseButtonRelease;
    return isBlocked ? nullptr : turn.window;
}

void Keyboard::handOut() {
    if (next_ && (next_->isActiveWindow() || !next_->isVisible())) next_ = nullptr;
    if (platform::areKeysOnTheirWay()) return;
    if (turns_.empty() || !isFree() || next_) return;
    const bool isMouse = isOfMouse(turns_.front().event->type());
    QWindow* const typedIn = turns_.front().window;
    QWindow* const window = isMouse ? clicked(turns_.front()) : windowWithCursor(typedIn);
    if (!window && !isMouse) return;
    Turn turn = std::move(turns_.front());
    turns_.pop_front();
    // There may be more keys, and whoever waits for the loop to go round has seen nothing yet of what this one does.
    const auto goesRound = qScopeGuard([] { QAbstractEventDispatcher::instance()->wakeUp(); });
    if (turn.onlyFor.value_or(screen) != screen || (isMouse && !isOpen(window))) return;
    if (const auto* mouse = dynamic_cast<const QMouseEvent*>(turn.event.get()))
        turn.event = copyFor(*window, *mouse, turn.place);
    const QEvent* const outer = std::exchange(atTurn_, turn.event.get());
    isFromWork_ = turn.onlyFor.has_value();
    QCoreApplication::sendEvent(window, turn.event.get());
    isFromWork_ = false;
    atTurn_ = outer;
}

// One that works there may close the window. What follows it is for the screen below then.
void Keyboard::passKeysOn() {
    while (!turns_.empty()) {
        const auto* key = dynamic_cast<const QKeyEvent*>(turns_.front().event.get());
        if (!key || !passOn(*key)) return;
        const bool mayClose = key->type() == QEvent::KeyPress && !key->text().isEmpty() &&
                              (!key->text()[0].isPrint() || key->modifiers() & Qt::AltModifier);
        turns_.pop_front();
        if (mayClose) return;
    }
}

// Letters that are composed carry no time.
void Keyboard::noteComposed() {
    typedAt_ = now();
    isInText_ = true;
}

// A key that is held down comes again and again. Esc would close one screen after the other, and Enter
// choose the first account in the list that it has opened.
bool Keyboard::isStray(const QObject& receiver, const QKeyEvent& key) {
    typedAt_ = key.timestamp() > 0 ? key.timestamp() : now();
    const bool isCommand = key.modifiers() & (Qt::AltModifier | Qt::ControlModifier) ||
                           (key.key() >= Qt::Key_F1 && key.key() <= Qt::Key_F35);
    isInText_ = !isCommand && receiver.isWidgetType() && !receiver.inherits("QAbstractButton") &&
                !receiver.inherits("QMenu");
    isHeld_ = key.isAutoRepeat();
    if (!isHeld_) pressedIn_ = screen;
    return isHeld_ && (key.key() == Qt::Key_Escape || screen != pressedIn_);
}

}  // namespace classes
