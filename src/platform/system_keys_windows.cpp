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
struct Move {
    quint32 key;
    bool isDown;

    bool operator==(const Move&) const = default;
};

std::optional<Move> moveOf(const MSG& message) {
    switch (message.message) {
        case WM_KEYDOWN:
        case WM_SYSKEYDOWN:
            return Move{quint32(message.wParam), true};
        case WM_KEYUP:
        case WM_SYSKEYUP:
            return Move{quint32(message.wParam), false};
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
            return Move{VK_LBUTTON, true};
        case WM_LBUTTONUP:
            return Move{VK_LBUTTON, false};
        default:
            return {};
    }
}

std::optional<Move> moveOf(const QInputEvent& event) {
    const bool isDown =
        event.type() == QEvent::KeyPress || event.type() == QEvent::MouseButtonPress;
    if (isDown || event.type() == QEvent::KeyRelease ||
        event.type() == QEvent::MouseButtonRelease) {
        if (const auto* key = dynamic_cast<const QKeyEvent*>(&event)) {
            // Qt lets a held key up before it presses it again.
            if (!isDown && key->isAutoRepeat()) return {};
            return Move{key->nativeVirtualKey(), isDown};
        }
        if (static_cast<const QMouseEvent&>(event).button() == Qt::LeftButton)
            return Move{VK_LBUTTON, isDown};
    }
    return {};
}

class Fetched : public QAbstractNativeEventFilter {
   public:
    Fetched() { QCoreApplication::instance()->installNativeEventFilter(this); }

    Stroke strokeOf(const QInputEvent& event) {
        // Qt makes it of the press before.
        if (event.type() == QEvent::MouseButtonDblClick) return latestPress_;
        const std::optional<Move> move = moveOf(event);
        if (!move) return {};
        const auto found = std::ranges::find(noted_, *move, &Noted::move);
        if (found == noted_.end()) return {};
        const Stroke stroke = found->stroke;
        noted_.erase(noted_.begin(), found + 1);
        if (event.type() == QEvent::MouseButtonPress) latestPress_ = stroke;
        return stroke;
    }

   private:
    struct Noted {
        Move move;
        Stroke stroke;
    };

    bool nativeEventFilter(const QByteArray&, void* message, qintptr*) override {
        const MSG& fetched = *static_cast<const MSG*>(message);
        constexpr LPARAM wasDownBefore = 1 << 30;
        if (const std::optional<Move> move = moveOf(fetched))
            noted_.push_back({*move,
                              {.waited = GetTickCount() - fetched.time,
                               .isHeld = move->isDown && fetched.lParam & wasDownBefore}});
        return false;
    }

    std::deque<Noted> noted_;
    Stroke latestPress_;
};

bool isOfQt(HWND window) {
    wchar_t name[3] = {};
    GetClassNameW(window, name, 3);
    return name[0] == 'Q' && name[1] == 't';
}

}  // namespace

Stroke strokeOf(const QInputEvent& event) {
    static Fetched fetched;
    return fetched.strokeOf(event);
}

bool passToSystemWindow(const QKeyEvent& key) {
    const HWND window = GetFocus();
    if (!window || isOfQt(window)) return false;
    if (key.type() != QEvent::KeyPress) return true;
    const WPARAM letter = key.text().isEmpty() ? 0 : key.text()[0].unicode();
    constexpr LPARAM withAlt = 1 << 29;
    // Of a key alone, the system would make the letter that belongs to the Shift key as it is now.
    const bool isAltAlone =
        key.modifiers() & Qt::AltModifier && !(key.modifiers() & Qt::ControlModifier);
    if (letter && isAltAlone)
        PostMessageW(window, WM_SYSCHAR, letter, withAlt | 1);
    else if (letter >= ' ' && letter != 0x7f)
        PostMessageW(window, WM_CHAR, letter, 1);
    else
        PostMessageW(window, WM_KEYDOWN, key.nativeVirtualKey(), 1);
    return true;
}

}  // namespace platform
