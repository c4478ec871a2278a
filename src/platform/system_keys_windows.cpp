#include <windows.h>

#include <QAbstractNativeEventFilter>
#include <QCoreApplication>
#include <algorithm>
#include <deque>
#include <optional>

#include "platform/system_keys.h"

namespace platform {

namespace {

// A key or a button of the mouse, both by the system's number, that goes down or up.
struct Stroke {
    quint32 key;
    bool isDown;

    bool operator==(const Stroke&) const = default;
};

std::optional<Stroke> strokeOf(const MSG& message) {
    switch (message.message) {
        case WM_KEYDOWN:
        case WM_SYSKEYDOWN:
            return Stroke{quint32(message.wParam), true};
        case WM_KEYUP:
        case WM_SYSKEYUP:
            return Stroke{quint32(message.wParam), false};
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
            return Stroke{VK_LBUTTON, true};
        case WM_LBUTTONUP:
            return Stroke{VK_LBUTTON, false};
        default:
            return {};
    }
}

std::optional<Stroke> strokeOf(const QInputEvent& event) {
    const bool isDown =
        event.type() == QEvent::KeyPress || event.type() == QEvent::MouseButtonPress;
    if (isDown || event.type() == QEvent::KeyRelease ||
        event.type() == QEvent::MouseButtonRelease) {
        if (const auto* key = dynamic_cast<const QKeyEvent*>(&event)) {
            // Qt lets a held key up before it presses it again.
            if (!isDown && key->isAutoRepeat()) return {};
            return Stroke{key->nativeVirtualKey(), isDown};
        }
        if (static_cast<const QMouseEvent&>(event).button() == Qt::LeftButton)
            return Stroke{VK_LBUTTON, isDown};
    }
    return {};
}

class Fetched : public QAbstractNativeEventFilter {
   public:
    Fetched() { QCoreApplication::instance()->installNativeEventFilter(this); }

    quint64 waited(const QInputEvent& event) {
        // Qt makes it of the press before.
        if (event.type() == QEvent::MouseButtonDblClick) return ofLatestPress_;
        const std::optional<Stroke> stroke = strokeOf(event);
        if (!stroke) return 0;
        const auto found = std::ranges::find(strokes_, *stroke, &Noted::stroke);
        if (found == strokes_.end()) return 0;
        const quint64 waited = found->waited;
        strokes_.erase(strokes_.begin(), found + 1);
        if (event.type() == QEvent::MouseButtonPress) ofLatestPress_ = waited;
        return waited;
    }

   private:
    struct Noted {
        Stroke stroke;
        quint64 waited;
    };

    bool nativeEventFilter(const QByteArray&, void* message, qintptr*) override {
        const MSG& fetched = *static_cast<const MSG*>(message);
        if (const std::optional<Stroke> stroke = strokeOf(fetched))
            strokes_.push_back({*stroke, GetTickCount() - fetched.time});
        return false;
    }

    std::deque<Noted> strokes_;
    quint64 ofLatestPress_ = 0;
};

bool isOfQt(HWND window) {
    wchar_t name[3] = {};
    GetClassNameW(window, name, 3);
    return name[0] == 'Q' && name[1] == 't';
}

}  // namespace

quint64 waited(const QInputEvent& event) {
    static Fetched fetched;
    return fetched.waited(event);
}

bool passToSystemWindow(const QKeyEvent& key) {
    const HWND window = GetFocus();
    if (!window || isOfQt(window)) return false;
    if (key.type() != QEvent::KeyPress) return true;
    const WPARAM letter = key.text().isEmpty() ? 0 : key.text()[0].unicode();
    constexpr LPARAM withAlt = 1 << 29;
    // Of a key alone, the system would make the letter that belongs to the Shift key as it is now.
    if (letter && key.modifiers() & Qt::AltModifier)
        PostMessageW(window, WM_SYSCHAR, letter, withAlt | 1);
    else if (letter >= ' ' && letter != 0x7f)
        PostMessageW(window, WM_CHAR, letter, 1);
    else
        PostMessageW(window, WM_KEYDOWN, key.nativeVirtualKey(), 1);
    return true;
}

}  // namespace platform
