#include "classes/look.h"

#include <gtest/gtest.h>

#include <QHBoxLayout>
#include <QHeaderView>
#include <QMenuBar>
#include <QTest>
#include <set>

#include "classes/controls.h"
#include "classes/lists/a_entrygrid.h"
#include "classes/lists/shown_rows.h"
#include "classes/pictures.h"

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

QImage pictureOf(QWidget& widget, double scale) {
    QImage image(widget.size() * scale, QImage::Format_RGB32);
    image.setDevicePixelRatio(scale);
    widget.render(&image);
    return image;
}

std::set<QRgb> coloursOfRow(const QImage& image, int y) {
    std::set<QRgb> colours;
    for (int x = 0; x < image.width(); ++x)
        colours.insert(image.pixel(x, y));
    return colours;
}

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

TEST(Look, PagesHaveAnEdgeOnEachSideAtEveryScale) {
    QWidget window;
    a_pageframe pages("pgfPages");
    pages.addPage("List View");
    pages.setParent(&window);
    window.resize(300, 200);
    for (const double scale : {1.0, 1.25, 1.5, 2.0})
        for (int left = 10; left < 14; ++left) {
            pages.setGeometry(left, 10, 200, 150);
            QImage image(window.size() * scale, QImage::Format_RGB32);
            image.setDevicePixelRatio(scale);
            window.render(&image);
            for (const int edge : {left, left + 200}) {
                int darkest = 255;
                for (int x = -3; x <= 3; ++x)
                    darkest = std::min(
                        darkest,
                        image.pixelColor(int(edge * scale) + x, int(100 * scale)).lightness());
                EXPECT_LT(darkest, 190) << scale << ' ' << edge;
            }
        }
}

TEST(Look, TheMenuBarHasAWholeLineBelowAtEveryScale) {
    QMenuBar bar;
    for (const char* menu : {"&File", "&Accounts", "&Transactions", "&Reports"})
        bar.addMenu(menu)->addAction("One");
    bar.resize(500, bar.sizeHint().height());
    for (const double scale : {1.0, 1.25, 1.5, 2.0}) {
        const QImage image = pictureOf(bar, scale);
        const int end = image.height() - 1;
        EXPECT_LT(image.pixelColor(0, end).lightness(), 225) << scale;
        for (int y = end - 2; y <= end; ++y)
            EXPECT_EQ(coloursOfRow(image, y).size(), 1u) << scale << ' ' << end - y;
    }
}

TEST(Look, HeadingsHaveEvenLinesAtEveryScale) {
    tables::RowList rows{"ACNO C(7), ACNA C(12), G1 C(3), G2 C(5), NOTES C(20)"};
    ShownRows shown{rows, {{"ACNO", ""}, {"ACNA", ""}, {"G1", ""}, {"G2", ""}, {"NOTES", ""}}};
    a_grid grid("grdAccounts");
    grid.setModel(&shown);
    grid.resize(600, 100);
    grid.show();
    for (const double scale : {1.0, 1.25, 1.5, 2.0}) {
        const QImage image = pictureOf(*grid.horizontalHeader()->viewport(), scale);
        const int end = image.height() - 1;
        EXPECT_EQ(coloursOfRow(image, end).size(), 1u) << scale;
        const QRgb line = image.pixel(0, end);
        std::vector<int> thicknesses;
        for (int x = 1; x < image.width(); ++x)
            if (image.pixel(x, end / 2) == line) {
                if (image.pixel(x - 1, end / 2) != line) thicknesses.push_back(0);
                ++thicknesses.back();
                EXPECT_EQ(image.pixel(x, 0), line) << scale;
            }
        EXPECT_EQ(thicknesses, std::vector<int>(4, int(scale))) << scale;
    }
}

TEST(Look, OptionsStandInLineWithTheControlsBesideThem) {
    QWidget window;
    auto* line = new QHBoxLayout(&window);
    auto* box = new a_checkbox("chkBeside", "Beside");
    auto* options = new a_optiongroup("optSort", {"Name", "Date"}, {}, Qt::Horizontal);
    line->addWidget(box);
    line->addWidget(options);
    window.show();
    const QWidget* option = options->findChild<QWidget*>("optSort_1");
    EXPECT_EQ(option->mapTo(&window, option->rect().center()).y(), box->geometry().center().y());
}

// Qt keeps pictures of a control's parts by the key of its colours, also when it has long been closed.
TEST(Look, ControlsShareTheirColours) {
    QWidget window;
    tables::RowList rows{"NAME C(20)"};
    auto* line = new QHBoxLayout(&window);
    for (QWidget* control : std::initializer_list<QWidget*>{
             new a_combobox("cboType"), new a_textbox("txtName"), new a_checkbox("chkAll", "All"),
             new a_commandbutton("cmdOK", "OK"),
             new a_entrygrid("grdLines", rows, {{"NAME", "Name"}})})
        line->addWidget(control);
    window.show();
    for (const QWidget* control : window.findChildren<QWidget*>())
        EXPECT_EQ(control->palette().cacheKey(), QApplication::palette().cacheKey())
            << control->metaObject()->className() << ' ' << qPrintable(control->objectName());
}

TEST(Look, CommandsThatAreOffArePale) {
    QMenu menu;
    QAction* command = menu.addAction("Reset for New Year");
    const auto darkest = [&] {
        const QImage picture = menu.grab(menu.actionGeometry(command)).toImage();
        int darkest = 255;
        for (int x = 0; x < picture.width(); ++x)
            for (int y = 0; y < picture.height(); ++y)
                darkest = std::min(darkest, picture.pixelColor(x, y).lightness());
        return darkest;
    };
    EXPECT_LT(darkest(), 80);
    command->setEnabled(false);
    EXPECT_GT(darkest(), 130);
}

// Thin lines of a picture that is drawn smaller than it is made are pale.
TEST(Look, PicturesOfToolbarsAreAsStrongAtEveryScale) {
    for (const double scale : {1.0, 1.25, 1.5, 2.0}) {
        const QImage bin = picture("ae_delete").pixmap(QSize(22, 22), scale).toImage();
        int strongest = 0;
        for (int x = 0; x < bin.width(); ++x)  // across its sides
            strongest = std::max(strongest, bin.pixelColor(x, bin.height() * 3 / 5).alpha());
        EXPECT_GT(strongest, 220) << scale;
    }
}

}  // namespace classes
