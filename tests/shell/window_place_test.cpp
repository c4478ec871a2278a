#include "shell/window_place.h"

#include <gtest/gtest.h>

#include <QScreen>
#include <QWidget>

#include "support/client.h"
#include "tables/memory_file.h"

namespace {

std::optional<QRect> restored() {
    QWidget window;
    shell::restorePlace(window);
    if (window.isMaximized()) return {};
    return QRect(window.pos(), window.size());
}

TEST(WindowPlace, IsKeptWhereTheWindowHadOneOfItsOwn) {
    NewUser user;
    EXPECT_EQ(restored(), std::nullopt);
    const QRect place(40, 30, 500, 400);
    for (const auto state : {Qt::WindowMaximized, Qt::WindowMinimized, Qt::WindowNoState}) {
        QWidget window;
        window.resize(place.size());
        window.move(place.topLeft());
        window.setWindowState(state);
        shell::savePlace(window);
        EXPECT_EQ(restored(), state == Qt::WindowNoState ? std::optional(place) : std::nullopt);
    }
    core::settings().glDevelopment = true;
    EXPECT_EQ(restored(), std::nullopt);
}

TEST(WindowPlace, MustLieOnAScreen) {
    NewUser user;
    const QSize full = QGuiApplication::primaryScreen()->availableSize();
    const struct {
        int left, top, width;
        std::optional<int> height;
        std::optional<QRect> expected;
    } cases[] = {
        {10, 20, 500, 400, QRect(10, 20, 500, 400)},
        {10, 20, 99999, 400, QRect(10, 20, full.width(), 400)},
        {-1, 20, 500, 400, {}},
        {10, 99999, 500, 400, {}},
        {10, 20, 500, {}, {}},
    };
    for (const auto& [left, top, width, height, expected] : cases) {
        tables::MemoryFile file;  // without lnScreenMax, as the oldest releases wrote it
        file.set("lnScreenLeft", left);
        file.set("lnScreenTop", top);
        file.set("lnScreenWidth", width);
        if (height) file.set("lnScreenHeight", *height);
        file.write(core::settings().gcSysFiles + "SCREENPOS.MEM");
        EXPECT_EQ(restored(), expected) << left << ' ' << top << ' ' << width;
    }
}

}  // namespace
