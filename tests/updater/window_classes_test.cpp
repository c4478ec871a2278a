#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <QTest>

#include "tables/structure.h"
#include "tables/unit.h"
#include "updater/windows/download_forms.h"
#include "updater/windows/xtbrtoolbar.h"
#include "updater/windows/xtxtnumeric.h"

namespace {

using namespace updater;

void leavePicture(QWidget& window, const char* name) {
    const QString folder = qEnvironmentVariable("ZRV_SHOTS");
    if (!folder.isEmpty()) window.grab().save(folder + '/' + name + ".png");
}

TEST(UpdaterWindows, ShowHowFarTheDownloadIs) {
    PROGRESS2 window(nullptr, 100'000'000);
    window.showBytes(50'000'000);
    EXPECT_EQ(window.findChild<xtxt*>("txtBytes")->text(), "50,000,000");
    EXPECT_EQ(window.findChild<xtxt*>("txtPercent")->text(), "50");
    EXPECT_EQ(window.findChild<xshp*>("shpBar")->width(), 192);
    EXPECT_FALSE(window.close());
    leavePicture(window, "PROGRESS2");

    Progress older(nullptr, 1000);
    older.showBytes(250);
    older.showBytes(500);
    EXPECT_EQ(older.findChild<xshp*>("shpBar")->width(), 96);
    leavePicture(older, "Progress");
}

TEST(UpdaterWindows, ANumberIsTypedAsOnAnAddingMachine) {
    const struct {
        const char *mask, *keys, *shown;  // '<' is Del
    } cases[] = {{"999,999.99", "7", "0.07"},      {"999,999.99", "1234-", "-12.34"},
                 {"999,999.99", "-12-3+", "1.23"}, {"999,999.99", "1,234.56", "1,234.56"},
                 {"999,999.99", "123<", "0.12"},   {"999,999.99", ".", "5.00"},
                 {"9999", "1234", "1234"}};
    glAutoSel = true;
    for (const auto& one : cases) {
        xtxtnumeric box(one.mask);
        box.setValue({5, 0});
        const QPalette colours = box.palette();
        QFocusEvent entered(QEvent::FocusIn, Qt::MouseFocusReason);
        QCoreApplication::sendEvent(&box, &entered);
        EXPECT_NE(box.palette().base(), colours.base());
        for (const char key : std::string_view(one.keys))
            key == '<' ? QTest::keyClick(&box, Qt::Key_Delete) : QTest::keyClick(&box, key);
        EXPECT_EQ(box.text(), one.shown) << one.keys;
        EXPECT_EQ(box.palette().base(), colours.base());
    }
    glAutoSel = false;
    xtxtnumeric plain("9.99");
    QTest::keyClicks(&plain, "7");
    EXPECT_EQ(plain.text(), "0.007");
}

TEST(UpdaterWindows, TheToolbarFollowsTableAndWindow) {
    const QTemporaryDir folder;
    tables::createTable(folder.filePath("T.DBF"), *tables::Layout::parse("N C(1)"));
    const tables::Table table(folder.filePath("T.DBF"));
    tables::Cursor cursor(table);
    xfrm form;
    form.setProperty("lAllowEdits", true);
    form.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form, 60'000));
    xtbrtoolbar toolbar;
    toolbar.current = &cursor;
    const auto disabledAfter = [&](const char* condition) {
        toolbar.Refresh(condition);
        std::string names;
        for (const auto* button : toolbar.findChildren<QPushButton*>())
            if (!button->isEnabled()) names += button->objectName().mid(3).toStdString();
        return names;
    };
    EXPECT_EQ(disabledAfter(""), "NewFirstPriorNextLast");
    tables::Unit::run(table, [&](tables::Unit& unit) { unit.append(table, table.newRecord()); });
    ASSERT_TRUE(cursor.first());
    form.setProperty("lAllowNew", true);
    EXPECT_EQ(disabledAfter("BOF"), "FirstPrior");
    form.Closable = false;
    EXPECT_EQ(disabledAfter("EOF"), "CloseNextLast");
    leavePicture(toolbar, "xtbrtoolbar");
}

}  // namespace
