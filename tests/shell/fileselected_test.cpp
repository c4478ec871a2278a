#include "shell/fileselected.h"

#include <QLabel>
#include <QTest>

#include "classes/look.h"
#include "core/client/follow_profile.h"
#include "core/clock.h"
#include "core/dates.h"
#include "shell/start_up.h"
#include "support/at_desk.h"
#include "support/mouse.h"
#include "support/processes.h"

using core::Member;

namespace {

struct StatusPanel : AtDesk {
    StatusPanel() { desk->setPanel(panel); }

    // With its ending balances in cents, book by book.
    tables::RecordNumber addAccount(int ACTNO, std::array<std::int64_t, 3> EB) {
        const tables::Table chart = core::openMember(stem, Member::COA);
        tables::Record account = chart.newRecord();
        account.set(chart.field("ACNO"), QString::number(1000 + chart.recordCount()));
        account.set(chart.field("ACTNO"), ACTNO);
        for (std::size_t book = 0; book < 3; ++book)
            account.set(chart.field("EB" + QByteArray::number(book + 1)),
                        tables::Decimal(EB[book], 2));
        tables::append(chart, account);
        return account.number();
    }
    void keepBooks(int count) {
        setField(stem, Member::COPRO, 1, "NO_BOOKS", count);
        core::followProfile();
    }

    QString texts(std::initializer_list<const char*> names) {
        QStringList all;
        for (const char* name : names)
            all += text(name);
        return all.join('|');
    }
    QString amounts() {
        return texts({"txtNIBS1", "txtNIIS1", "txtNIBS2", "txtNIIS2", "txtNIBS3", "txtNIIS3"});
    }
    QStringList redOnes() {
        QStringList red;
        for (const QLabel* label : panel->findChildren<QLabel*>())
            if (label->isVisible() &&
                label->palette().color(QPalette::WindowText) == classes::look::Red)
                red += label->objectName();
        red.sort();
        return red;
    }
    void expectNothingOfAClient() {
        EXPECT_EQ(window.windowTitle(), shell::programCaption());
        EXPECT_EQ(texts({"txtYr_End", "txtBT1", "txtBT1D", "txtNoAccounts", "txtLastModified",
                         "txtLast_BU"}),
                  "|||||");
        EXPECT_EQ(amounts(), "|||||");
        EXPECT_FALSE(control("lblOutOfBalance")->isVisible());
    }

    const QString stem = selectNewClient();
    shell::FILESELECTED* const panel = new shell::FILESELECTED(&window);
};

}  // namespace

TEST_F(StatusPanel, ShowsAClientWithoutAccountsInBalance) {
    EXPECT_EQ(window.windowTitle(), "ZORVANE  - Miller & Sons - December 31, 2025");
    EXPECT_EQ(texts({"lblClient", "txtYr_End", "txtNoAccounts", "txtLast_BU", "lblVersion"}),
              "Miller & Sons|December 31, 2025|0|None|Zorvane Version 6.0");
    EXPECT_EQ(text("txtFolder"), stem);
    EXPECT_EQ(text("txtLastModified"), core::SayDate(core::today(), 2));
    EXPECT_EQ(amounts(), "0.00|0.00|0.00|0.00||");
    EXPECT_EQ(redOnes(), QStringList());

    core::selectedClient().gdLast_BU = QDate(2012, 3, 5);
    panel->update_file_info();
    EXPECT_EQ(text("txtLast_BU"), "Monday March 5, 2012");
}

TEST_F(StatusPanel, MarksTheBookThatIsOffByACent) {
    keepBooks(3);
    addAccount(120, {123456789, 500, -700});
    addAccount(130, {-123456789, -501, 700});
    const tables::RecordNumber deleted = addAccount(10, {1, 1, 1});
    tables::erase(core::openMember(stem, Member::COA), deleted);
    panel->update_file_info();
    EXPECT_EQ(text("txtNoAccounts"), "2");
    EXPECT_EQ(amounts(), "1,234,567.89|1,234,567.89|5.00|5.01|-7.00|-7.00");
    EXPECT_EQ(redOnes(), QStringList({"lblOutOfBalance", "txtNIBS2", "txtNIIS2"}));

    keepBooks(1);
    panel->update_file_info();
    EXPECT_EQ(amounts(), "1,234,567.89|1,234,567.89||||");
    EXPECT_EQ(texts({"txtBT2", "txtBT2D"}), "|");
    EXPECT_EQ(redOnes(), QStringList());
}

TEST_F(StatusPanel, ForgetsADeselectedClient) {
    addAccount(10, {1, 0, 0});
    panel->update_file_info();
    core::selectedClient().glFileSelected = false;
    panel->update_file_info();
    EXPECT_EQ(texts({"lblClient", "txtFolder"}), "No Client File Selected|");
    expectNothingOfAClient();
}

TEST_F(StatusPanel, SaysThatAClientCannotBeReachedAndAsksNothing) {
    addAccount(10, {1, 0, 0});
    const QString chart = core::memberPath(stem, Member::COA), kept = user.path("kept");
    QFile::copy(chart, kept);
    tables::setBusyQuestion([](const tables::TableError&) { return ADD_FAILURE(), false; });
    tables::Table held;
    const std::function<void()> troubles[] = {
        [&] { QFile::remove(chart); },
        [&] { QFile::resize(chart, QFile(chart).size() - 100); },
        [&] { held = tables::Table(chart, {.exclusive = true}); },
    };
    for (const auto& trouble : troubles) {
        trouble();
        panel->update_file_info();
        EXPECT_EQ(texts({"lblClient", "txtFolder"}), "Client File Cannot Be Reached|" + stem);
        expectNothingOfAClient();

        held.close();
        QFile::remove(chart);
        QFile::copy(kept, chart);
        panel->update_file_info();
        EXPECT_EQ(texts({"lblClient", "txtNIBS1"}), "Miller & Sons|0.01");
    }
    tables::setBusyQuestion(nullptr);
}

TEST_F(StatusPanel, NamesAnAccountThatCannotBeRead) {
    addAccount(10, {1, 0, 0});
    const tables::RecordNumber damaged = addAccount(10, {2, 3, 0});
    const std::pair<const char*, const char*> cases[] = {{"EB1", "Miller & Sons|?|0.03"},
                                                         {"ACTNO", "Miller & Sons|?|?"}};
    for (const auto& [field, shown] : cases) {
        SCOPED_TRACE(field);
        {
            tables::ForeignProgram older(core::memberPath(stem, Member::COA));
            std::string account = older.read(damaged);
            older.set(account, field, QString(field[0] == 'E' ? 17 : 3, '*'));
            older.write(damaged, account);
        }
        panel->update_file_info();
        EXPECT_EQ(texts({"lblClient", "txtNIBS1", "txtNIBS2"}), shown);
        EXPECT_TRUE(text("lblOutOfBalance").contains("1001"));
        EXPECT_TRUE(control("lblOutOfBalance")->isVisible());
    }
}

TEST_F(StatusPanel, ShowsTheFileInItsFolderAtADoubleClick) {
    mouse::doubleClick(*control("txtFolder"));
    EXPECT_EQ(desktop.asked, QStringList("show " + stem + ".B1"));
}

TEST_F(StatusPanel, StaysInTheMiddleWithRoomForTheLongestTexts) {
    keepBooks(3);
    const tables::Table profile = core::openMember(stem, Member::COPRO);
    for (const char* name : {"COMPANY", "BT1D"})
        setField(stem, Member::COPRO, 1, name,
                 QString("WHOLESALE MERCHANTS OF ").repeated(9).left(profile.field(name).width));
    addAccount(10, {-99999999999999, 0, 0});
    panel->update_file_info();
    const QWidget* sheet = control("sheet");
    EXPECT_LE((sheet->geometry().center() - panel->rect().center()).manhattanLength(), 2);
    for (const QLabel* label : panel->findChildren<QLabel*>()) {
        if (label->wordWrap()) {
            EXPECT_GE(label->height(), label->heightForWidth(label->width()));
        } else if (label->objectName() != "txtFolder") {
            EXPECT_GE(label->width(), label->fontMetrics().horizontalAdvance(label->text()));
        }
    }

    window.resize(400, 200);
    EXPECT_TRUE(QTest::qWaitFor([&] { return sheet->pos() == QPoint(0, 0); }));
}

TEST(BookType, IsShownInAWord) {
    const std::pair<const char*, const char*> cases[] = {{"TX", "TAX"},   {" BK ", "BOOK"},
                                                         {"OT", "OTHER"}, {"2O", "OTHER"},
                                                         {"T", "T"},      {"ot", "ot"}};
    for (const auto& [code, word] : cases)
        EXPECT_EQ(shell::get_book_type(code), word);
}
