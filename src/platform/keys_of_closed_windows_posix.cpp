#include <xcb/xcb.h>

#include <QAbstractNativeEventFilter>
#include <QGuiApplication>
#include <QWindow>
#include <algorithm>
#include <cstdlib>
#include <memory>
#include <vector>

#include "platform/keys_of_closed_windows.h"

namespace platform {

namespace {

quint64 latest = 0;

bool isOpen(WId id) {
    for (const QWindow* window : QGuiApplication::allWindows())
        if (window->handle() && window->winId() == id) return true;
    return false;
}

QWindow* mainWindow() {
    for (QWindow* window : QGuiApplication::topLevelWindows())
        if (window->handle() && window->isVisible() && window->type() == Qt::Window) return window;
    return nullptr;
}

QWindow* uppermost() {
    QWindow* const dialog = QGuiApplication::modalWindow();
    return dialog && dialog->handle() ? dialog : mainWindow();
}

xcb_connection_t* connection() {
    const auto* x11 = qApp->nativeInterface<QNativeInterface::QX11Application>();
    return x11 ? x11->connection() : nullptr;
}

// As the X Input extension tells of the mouse.
struct Click {
    uint8_t response_type, extension;
    uint16_t sequence;
    uint32_t length;
    uint16_t event_type, device;
    xcb_timestamp_t time;
    uint32_t button;
    xcb_window_t root, event, child;
    uint32_t full_sequence;
    int32_t root_x, root_y, event_x, event_y;  // 65536 for a pixel
};

uint8_t numberOfXInput() {
    static const uint8_t number = [] {
        const auto cookie = xcb_query_extension(connection(), 15, "XInputExtension");
        const std::unique_ptr<xcb_query_extension_reply_t, decltype(&std::free)> reply(
            xcb_query_extension_reply(connection(), cookie, nullptr), &std::free);
        return reply ? reply->major_opcode : uint8_t(0);
    }();
    return number;
}

// A dialog may have been answered already when somebody clicks beside it, though Qt does not know it yet, and would
// drop that click. So the dialog gets it, at a place where it has nothing.
void giveToDialog(Click& click) {
    enum { Press = 4, Release = 5 };
    const QWindow* const dialog = QGuiApplication::modalWindow();
    if (!dialog || !dialog->handle() || !connection() || click.extension != numberOfXInput() ||
        (click.event_type != Press && click.event_type != Release))
        return;
    for (const QWindow* window : QGuiApplication::topLevelWindows())
        if (window->handle() && window->winId() == click.event && window != dialog &&
            window->type() != Qt::Popup &&
            !dialog->isAncestorOf(window, QWindow::IncludeTransients)) {
            click.event = xcb_window_t(dialog->winId());
            click.event_x = click.event_y = -65536;
        }
}

// Qt drops all keys while the window that has the keyboard waits for a dialog: until the window manager has given it to
// the dialog. They are kept so long, and then sent once more.
class Forwarding : public QAbstractNativeEventFilter {
   public:
    bool sendsKept() {
        if (!kept_.empty() && !isKeyboardBlocked())
            if (QWindow* window = mainWindow()) {
                for (xcb_key_press_event_t& key : kept_) {
                    key.event = xcb_window_t(window->winId());
                    xcb_send_event(connection(), 0, key.event, 0, reinterpret_cast<char*>(&key));
                    sent_.push_back(key.time);
                }
                xcb_flush(connection());
                kept_.clear();
            }
        return !sent_.empty();
    }

   private:
    bool nativeEventFilter(const QByteArray& kind, void* message, qintptr*) override {
        if (kind != "xcb_generic_event_t") return false;
        const int type = static_cast<xcb_generic_event_t*>(message)->response_type & 0x7f;
        if (type == XCB_GE_GENERIC) giveToDialog(*static_cast<Click*>(message));
        if (type != XCB_KEY_PRESS && type != XCB_KEY_RELEASE) return false;
        auto& key = *static_cast<xcb_key_press_event_t*>(message);
        if (const auto sent = std::ranges::find(sent_, key.time); sent != sent_.end())
            sent_.erase(sent);
        else if (type == XCB_KEY_PRESS)
            latest = key.time;
        if (isKeyboardBlocked()) {
            kept_.push_back(key);
            return true;
        }
        if (!isOpen(key.event))
            if (QWindow* window = uppermost()) key.event = xcb_window_t(window->winId());
        return false;
    }

    static bool isKeyboardBlocked() {
        const QWindow* const dialog = QGuiApplication::modalWindow();
        const QWindow* const focus = QGuiApplication::focusWindow();
        return connection() && dialog && focus && focus != dialog && focus->type() != Qt::Popup &&
               !dialog->isAncestorOf(focus, QWindow::IncludeTransients);
    }

    std::vector<xcb_key_press_event_t> kept_;
    std::vector<xcb_timestamp_t> sent_;  // that have not come back yet
};

Forwarding& forwarding() {
    static Forwarding theOne;
    return theOne;
}

// Once the window has gone, no other has the keyboard until the window manager chooses one. X11 throws away what is
// typed in that moment.
void giveKeyboardBelow(const QWindow& closing) {
    const QWindow* const below = closing.transientParent();
    if (!connection() || !below || !below->isVisible() ||
        QGuiApplication::focusWindow() != &closing)
        return;
    xcb_set_input_focus(connection(), XCB_INPUT_FOCUS_PARENT, xcb_window_t(below->winId()),
                        XCB_CURRENT_TIME);
}

}  // namespace

void keepKeysOfClosedWindows() {
    QGuiApplication::instance()->installNativeEventFilter(&forwarding());
    const auto watch = [](QWindow* window) {
        if (!window || !window->isModal() || window->property("isWatched").toBool()) return;
        window->setProperty("isWatched", true);
        QObject::connect(window, &QWindow::visibleChanged, [window](bool isVisible) {
            if (!isVisible) giveKeyboardBelow(*window);
        });
    };
    QObject::connect(qApp, &QGuiApplication::focusWindowChanged, watch);
}

bool areKeysOnTheirWay() { return forwarding().sendsKept(); }

quint64 latestKeyAt() { return latest; }

}  // namespace platform
