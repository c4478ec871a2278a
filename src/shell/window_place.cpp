#include "shell/window_place.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>
#include <cmath>

#include "core/configuration/settings.h"
#include "tables/error.h"
#include "tables/memory_file.h"

namespace shell {

namespace {

enum State { Normal, Minimized, Maximized };

QString placePath() { return core::settings().gcSysFiles + "SCREENPOS.MEM"; }

// A missing number is NaN here, which is within nothing.
bool isWithin(double number, int lowest, int highest) {
    return number >= lowest && number <= highest;
}

std::optional<QRect> savedPlace(const QScreen& screen, Displays displays) {
    const auto saved = tables::MemoryFile::read(placePath());
    const double left = saved.number("lnScreenLeft", NAN), top = saved.number("lnScreenTop", NAN);
    const double width = saved.number("lnScreenWidth", NAN);
    const double height = saved.number("lnScreenHeight", NAN);
    const QRect all = displays == Displays::All ? screen.virtualGeometry() : screen.geometry();
    if (saved.number("lnScreenMax", Minimized) == double(Maximized) || std::isnan(width + height) ||
        !isWithin(left, all.x(), all.x() + all.width()) ||
        !isWithin(top, all.y(), all.y() + all.height()))
        return {};
    const QSize full = screen.availableSize();
    return QRect(int(left), int(top), isWithin(width, 1, all.width()) ? int(width) : full.width(),
                 isWithin(height, 1, all.height()) ? int(height) : full.height());
}

}  // namespace

void savePlace(const QWidget& window) {
    const State state = window.isMinimized()   ? Minimized
                        : window.isMaximized() ? Maximized
                                               : Normal;
    // Where Windows puts what is minimized: on no screen.
    const QPoint corner = state == Minimized ? QPoint(-32000, -32000) : window.pos();
    tables::MemoryFile place;
    place.set("lnScreenWidth", window.width());
    place.set("lnScreenHeight", window.height());
    place.set("lnScreenTop", corner.y());
    place.set("lnScreenLeft", corner.x());
    place.set("lnScreenMax", int(state));
    try {
        place.write(placePath());
    } catch (const tables::TableError&) {  // no reason to keep the program open
    }
}

void restorePlace(QWidget& window, Displays displays) {
    std::optional<QRect> place;
    try {
        if (!core::settings().glDevelopment)
            place = savedPlace(*QGuiApplication::primaryScreen(), displays);
    } catch (const tables::TableError&) {  // there is none at the first start
    }
    window.setWindowState(place ? Qt::WindowNoState : Qt::WindowMaximized);
    if (!place) return;
    window.resize(place->size());
    window.move(place->topLeft());
}

}  // namespace shell
