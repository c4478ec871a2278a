#include <gtest/gtest.h>

#include <QClipboard>
#include <QContextMenuEvent>
#include <QHeaderView>
#include <QScrollBar>
#include <QStyleOption>
#include <QTest>
#include <set>

#include "classes/lists/a_grid.h"
#include "classes/lists/list_rows.h"
#include "classes/lists/shown_rows.h"
#include "support/answers.h"
#include "support/composing.h"
#include "support/mouse.h"

namespace classes {

namespace {

// A list that is wider than its window.
struct Files : testing::Test {
    Files() {
        for (const char* name : {"Miller & Sons", "Acorn Bakery", "Smith Farms"})
            rows.add(name, "12/31/2025", "C:\\CLIENTS\\2025\\", "Call before the audit");
        shown.refresh();
        grid.setModel(&shown);
        grid.setMovableColumns();
        grid.resize(400, 200);
        grid.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&grid));
    }
    QPoint inCell(int row, int x) const {
        return {x, grid.rowViewportPosition(row) + grid.rowHeight(row) / 2};
    }

    tables::RowList rows{"COMPANY C(30), YR_END C(10), FOLDER C(60), NOTES C(60)"};
    ShownRows shown{rows,
                    {{"COMPANY", "Company Name"},
                     {"YR_END", "Year End"},
                     {"FOLDER", "Folder"},
                     {"NOTES", "Notes"}}};
    a_grid grid{"grdFiles"};
};

}  // namespace

TEST_F(Files, TheCurrentRowKeepsItsHighlight) {
    grid.goToRow(1);
    const auto expectMarked = [&] {
        EXPECT_EQ(grid.currentRow(), 1);
        EXPECT_TRUE(grid.selectionModel()->isRowSelected(1));
    };
    QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, inCell(2, 50) + QPoint(0, 40));
    expectMarked();
    QTest::mouseClick(grid.viewport(), Qt::LeftButton, Qt::ControlModifier, inCell(1, 50));
    expectMarked();
}

TEST_F(Files, TheFirstColumnStaysInSight) {
    grid.place(3, {1, 100});  // the notes come first
    EXPECT_EQ(grid.placeOf(3).position, 1);
    EXPECT_EQ(grid.placeOf(3).width, 100);
    EXPECT_EQ(grid.placeOf(0).position, 2);

    grid.horizontalScrollBar()->setValue(150);
    EXPECT_EQ(grid.indexAt(inCell(1, 50)).column(), 3);
    EXPECT_EQ(grid.visualRect(grid.model()->index(1, 3)).left(), 0);
    QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, inCell(1, 50));
    EXPECT_EQ(grid.horizontalScrollBar()->value(), 150);

    int clicked = -1;
    QObject::connect(&grid, &a_grid::headerClicked, &grid, [&](int column) { clicked = column; });
    QTest::mouseClick(grid.horizontalHeader()->viewport(), Qt::LeftButton, {}, {50, 5});
    EXPECT_EQ(clicked, 3);

    // A cell that would lie below it comes out.
    grid.scrollTo(grid.model()->index(1, 0));
    EXPECT_GE(grid.visualRect(grid.model()->index(1, 0)).left(), grid.columnWidth(3) - 1);
    if (const QString folder = qEnvironmentVariable("ZRV_SHOTS"); !folder.isEmpty()) {
        grid.horizontalScrollBar()->setValue(150);
        grid.grab().save(folder + "/Files.png");
    }
}

TEST_F(Files, ColumnsKeepTheirWidthInLargerWindows) {
    grid.place(1, {2, 120});
    QFont large = grid.font();
    large.setPointSize(16);
    grid.setFont(large);
    EXPECT_GT(grid.columnWidth(1), 150);
    EXPECT_NEAR(grid.placeOf(1).width, 120, 1);
}

// As in a screen of another size, whose fonts are rounded up.
TEST_F(Files, AListWithRoomForItsColumnsIsNotScrolled) {
    ShownRows two(rows, {{"COMPANY", "Company Name"}, {"YR_END", "Year End"}});
    a_grid list("lstFiles");
    list.setModel(&two);
    list.resize(500, 200);
    list.show();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&list));
    const double size = list.font().pointSizeF();
    for (const int percent : {100, 92, 105, 125, 160, 100}) {
        QFont font = list.font();
        font.setPointSize(int(std::ceil(size * percent / 100)));
        list.setFont(font);
        list.resize(5 * percent, 2 * percent);
        QCoreApplication::processEvents();
        EXPECT_EQ(list.horizontalScrollBar()->maximum(), 0) << percent;
        EXPECT_EQ(list.horizontalHeader()->length(), list.viewport()->width()) << percent;
    }
}

TEST_F(Files, KeysAndTheRightButtonWorkOnTheCell) {
    QString pressed;
    grid.keyPressed = [&](int column, const QKeyEvent& key) {
        if (column != 2) return false;
        pressed += key.text();
        return true;
    };
    grid.setCurrentIndex(shown.index(0, 2));
    QTest::keyClicks(&grid, "ab");
    QTest::keyClick(&grid, Qt::Key_Down);
    EXPECT_EQ(pressed, "ab");
    EXPECT_EQ(grid.currentRow(), 0);

    QPoint cell;
    QObject::connect(&grid, &a_grid::menuWanted, &grid, [&](int row, int column) {
        cell = {row, column};
    });
    const QPoint at = inCell(2, 5);
    QContextMenuEvent rightClick(QContextMenuEvent::Mouse, at, grid.viewport()->mapToGlobal(at));
    QApplication::sendEvent(grid.viewport(), &rightClick);
    EXPECT_EQ(cell, QPoint(2, 0));
    EXPECT_EQ(grid.currentRow(), 2);
}

TEST_F(Files, TypingAndTheEndKeysLeadToRowsWhereverOneHasClicked) {
    rows.clear();
    for (const char* name : {"1001", "1110", "1111", "2000"})
        rows.add(name, "1,111.00", "", "");
    shown.refresh();
    grid.setCurrentIndex(shown.index(0, 1));
    QTest::keyClicks(&grid, "1111");
    EXPECT_EQ(grid.currentRow(), 2);

    QTest::keyClick(&grid, Qt::Key_End);
    EXPECT_EQ(grid.currentRow(), 2);  // it scrolls sideways here
    grid.resize(grid.horizontalHeader()->length() + 50, 200);
    QTest::keyClick(&grid, Qt::Key_End);
    EXPECT_EQ(grid.currentRow(), 3);
    QTest::keyClick(&grid, Qt::Key_Home);
    EXPECT_EQ(grid.currentRow(), 0);

    typeComposed(grid, "2");
    EXPECT_EQ(grid.currentRow(), 3);
}

TEST_F(Files, AnEmptyListHasNothingToCopy) {
    QApplication::clipboard()->setText("as it was");
    rows.clear();
    shown.refresh();
    ListRows sorted(rows, {{"COMPANY", "Company Name"}});
    for (QAbstractItemModel* model : std::initializer_list<QAbstractItemModel*>{&sorted, &shown}) {
        grid.setModel(model);
        QTest::keyClick(&grid, Qt::Key_C, Qt::ControlModifier);
        EXPECT_EQ(QApplication::clipboard()->text(), "as it was");
    }
}

TEST_F(Files, EndWithAWholeRowAndHaveEvenLinesAtEveryScale) {
    for (int file = 0; file < 20; ++file)
        rows.add("", "", "", "");
    shown.refresh();
    const int bottom = grid.viewport()->height();
    int end = 0;  // of the last row that has room
    while (end + grid.rowHeight(0) <= bottom)
        end += grid.rowHeight(0);
    ASSERT_LT(end + 3, bottom);
    EXPECT_FALSE(grid.indexAt({50, bottom - 1}).isValid());

    QStyleOption option;
    option.initFrom(&grid);
    const QRgb line = QRgb(grid.style()->styleHint(QStyle::SH_Table_GridLineColor, &option));
    for (const double scale : {1.0, 1.25, 1.5, 2.0}) {
        QImage image(grid.viewport()->size() * scale, QImage::Format_RGB32);
        image.setDevicePixelRatio(scale);
        grid.viewport()->render(&image);
        std::set<int> thicknesses;
        int lines = 0, thickness = 0;
        bool isEmptyBelow = true;
        for (int y = 0; y < image.height(); ++y) {
            const QRgb pixel = image.pixel(int(2 * scale), y);
            if (pixel == line) {
                ++thickness;
            } else if (thickness > 0) {
                thicknesses.insert(std::exchange(thickness, 0));
                ++lines;
            }
            isEmptyBelow &= y <= end * scale || pixel == qRgb(255, 255, 255);
        }
        EXPECT_TRUE(isEmptyBelow) << scale;
        EXPECT_EQ(thicknesses.size(), 1u) << scale;
        EXPECT_EQ(lines, end / grid.rowHeight(0)) << scale;
    }
}

// What has no room at the end is blank, and must not be moved into sight as it is.
TEST_F(Files, AreAllDrawnAnewWhenTheyAreScrolled) {
    for (int file = 0; file < 20; ++file)
        rows.add("", "", "", "");
    shown.refresh();
    QTest::qWait(50);
    struct Drawn : QObject {
        QRegion region;
        bool eventFilter(QObject*, QEvent* event) override {
            if (event->type() == QEvent::Paint)
                region += static_cast<QPaintEvent*>(event)->region();
            return false;
        }
    } drawn;
    grid.viewport()->installEventFilter(&drawn);
    grid.verticalScrollBar()->setValue(1);
    QTest::qWait(50);
    EXPECT_EQ(drawn.region, QRegion(grid.viewport()->rect()));
}

TEST_F(Files, RowsMayHaveSeveralLines) {
    const int one = grid.rowHeight(0);
    grid.setLines(3);
    EXPECT_EQ(grid.rowHeight(0) - one, 2 * grid.fontMetrics().height());
}

}  // namespace classes
