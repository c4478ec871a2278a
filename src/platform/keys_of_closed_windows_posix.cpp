#include <xcb/xcb.h>

#include <QAbstractNativeEventFilter>
#include <QGuiApplication>
#include <QWindow>

#include "platform/keys_of_closed_windows.h"

namespace platform {

namespace {

quint64 latest = 0;

bool isOpen(WId id) {
    for (const QWindow* window : QGuiApplication::allWindows())
        if (window->handle() && window->winId() == id) return true;
    return false;
}

QWindow* uppermost() {
    if (QWindow* dialog = QGuiApplication::modalWindow()) return dialog;
    for (QWindow* window : QGuiApplication::topLevelWindows())
        if (window->handle() && window->isVisible() && window->type() == Qt::Window) return window;
    return nullptr;
}

class Forwarding : public QAbstractNativeEventFilter {
    bool nativeEventFilter(const QByteArray& kind, void* message, qintptr*) override {
        if (kind != "xcb_generic_event_t") return false;
        const int type = static_cast<xcb_generic_event_t*>(message)->response_type & 0x7f;
        if (type != XCB_KEY_PRESS && type != XCB_KEY_RELEASE) return false;
        auto& key = *static_cast<xcb_key_press_event_t*>(message);
        if (type == XCB_KEY_PRESS) latest = key.time;
        if (!isOpen(key.event))
            if (QWindow* window = uppermost()) key.event = xcb_window_t(window->winId());
        return false;
    }
};

}  // namespace

void keepKeysOfClosedWindows() {
    static Forwarding forwarding;
    QGuiApplication::instance()->installNativeEventFilter(&forwarding);
}

quint64 latestKeyAt() { return latest; }

}  // namespace platform
