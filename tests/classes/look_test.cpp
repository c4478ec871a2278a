#include "classes/look.h"

#include <gtest/gtest.h>

#include <QHBoxLayout>
#include <QTest>

#include "classes/controls.h"

namespace classes {

namespace {

struct TwoBoxes : testing::Test {
    TwoBoxes() {
        list->setTexts({"1000", "2000"});
        list->setCurrentRow(0);
        auto* line = new QHBoxLayout(&window);
        line->addWidget(list);
        line->addWidget(notes);
        window.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }
    QImage drawn(double scale) {
        QImage image(window.size() * scale, QImage::Format_RGB32);
        image.setDevicePixelRatio(scale);
        window.render(&image);
        return image;
    }
    // How many pixels of the look's blue lie around this point of the window.
    int blueAround(QPoint point, double scale) {
        const QImage image = drawn(scale);
        int count = 0;
        for (int x = -2; x <= 2; ++x)
            for (int y = -2; y <= 2; ++y)
                count += image.pixelColor(point * scale + QPoint(x, y)) == look::Blue;
        return count;
    }

    QWidget window;
    a_listbox* list = new a_listbox("lstAccounts");
    a_editbox* notes = new a_editbox("edtNotes");
};

}  // namespace

TEST_F(TwoBoxes, TheOneWithTheCursorHasFourBlueEdgesAtEveryScale) {
    for (const double scale : {1.0, 1.25, 1.5, 2.0})
        for (QWidget* holder : {static_cast<QWidget*>(list), static_cast<QWidget*>(notes)}) {
            holder->setFocus();
            for (const QWidget* box : {static_cast<QWidget*>(list), static_cast<QWidget*>(notes)}) {
                const QRect place = box->geometry();
                const QPoint middle = place.center();
                for (const QPoint edge :
                     {QPoint(place.left(), middle.y()), QPoint(place.right(), middle.y()),
                      QPoint(middle.x(), place.top()), QPoint(middle.x(), place.bottom())})
                    EXPECT_EQ(blueAround(edge, scale) >= 5, box == holder) << scale;
            }
        }
}

TEST_F(TwoBoxes, TheCurrentRowIsDeepBlueOnlyWithTheCursor) {
    const QPoint row = list->viewport()->mapTo(&window, QPoint(list->width() - 20, 6));
    const auto lightness = [&] { return drawn(1).pixelColor(row).lightness(); };
    list->setFocus();
    EXPECT_LT(lightness(), 140);
    notes->setFocus();
    EXPECT_GT(lightness(), 190);
    EXPECT_LT(lightness(), 235);  // marked all the same
}

}  // namespace classes
