#include <gtest/gtest.h>

#include <QKeyEvent>
#include <QTemporaryDir>

#include "classes/a_form.h"
#include "classes/controls/a_topics.h"
#include "classes/fields.h"
#include "support/answers.h"
#include "support/sizes.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace classes {

namespace {

struct Topics : testing::Test {
    Topics() {
        struct {
            const char *key, *parent, *text;
            bool expanded, selected;
            int page;
        } const rows[] = {{"1_", "0_", "General", true, false, 3},
                          {"2_", "1_", "Default Data Folder", false, true, 1},
                          {"3_", "1_", "Archives and Backups", false, false, 2},
                          {"4_", "0_", "Reports", false, false, 3},
                          {"5_", "0_", "Nowhere", false, false, 4}};
        const QString path = folder.filePath("TOPICS.DBF");
        tables::createTable(
            path, *tables::Layout::parse(
                      "KEY C(5), PARENT C(5), TEXT C(40), EXPANDED L, SELECTED L, PAGE N(2)"));
        table = tables::Table(path);
        for (const auto& row : rows) {
            tables::Record record = table.newRecord();
            record.set(table.field("KEY"), row.key);
            record.set(table.field("PARENT"), row.parent);
            record.set(table.field("TEXT"), row.text);
            record.set(table.field("EXPANDED"), row.expanded);
            record.set(table.field("SELECTED"), row.selected);
            record.set(table.field("PAGE"), row.page);
            tables::append(table, record);
        }
    }
    QTemporaryDir folder;
    tables::Table table;
};

struct Configuration : a_form {
    explicit Configuration(const tables::Table& table) : a_form("TOPICS", "Configuration") {
        auto* lines = new QVBoxLayout(this);
        auto* parts = new QHBoxLayout;
        lines->addLayout(parts);
        auto* beside = new QVBoxLayout;
        beside->addWidget(heading = new a_label("Configuration"));
        beside->addWidget(pages = new a_pageframe("pgfOne"));
        for (int i = 0; i < 3; ++i) {
            auto* fields = new Fields(pages->addPage({}));
            fields->add("&Folder", new a_textbox("txtFolder", 50));
        }
        parts->addWidget(topics = new a_topics("treTopics", *pages, *heading));
        parts->addLayout(beside, 1);
        lines->addLayout(new Buttons(
            {new a_commandbutton("cmdOK", "&OK"), new a_commandbutton("cmdCancel", "&Cancel")}));
        topics->fill(table);
    }
    a_label* heading;
    a_pageframe* pages;
    a_topics* topics;
};

}  // namespace

TEST_F(Topics, LeadToTheirPages) {
    Configuration screen(table);
    EXPECT_EQ(screen.heading->text(), "Default Data Folder");
    EXPECT_EQ(screen.pages->activePage(), 1);
    EXPECT_TRUE(screen.topics->topLevelItem(0)->isExpanded());

    screen.topics->fill(table, "Reports");
    EXPECT_EQ(screen.pages->activePage(), 3);
    screen.topics->showTopic("General");  // stands for its first topic
    EXPECT_EQ(screen.heading->text(), "Default Data Folder");
    EXPECT_EQ(screen.pages->activePage(), 1);

    Answers answers;
    answers.expect("INVALID PAGE");
    screen.topics->showTopic("Nowhere");
    EXPECT_EQ(screen.heading->text(), "Nowhere");
    EXPECT_EQ(screen.pages->activePage(), 1);
}

// The keys may be handled all at once, after the program has stood still.
TEST_F(Topics, AreFoundByTheirBeginning) {
    Configuration screen(table);
    screen.show();
    quint64 now = 100'000;
    const auto type = [&](const QString& letters, int pause) {
        now += 5000;
        for (const QChar letter : letters) {
            QKeyEvent key(QEvent::KeyPress, letter.toUpper().unicode(), Qt::NoModifier, letter);
            key.setTimestamp(now += quint64(pause));
            QCoreApplication::sendEvent(screen.topics, &key);
        }
        return screen.topics->currentItem()->text(0);
    };
    EXPECT_EQ(type("re", 100), "Reports");
    EXPECT_EQ(type("gra", 1500), "Archives and Backups");
    screen.topics->topLevelItem(0)->setExpanded(false);
    screen.topics->showTopic("Reports");
    EXPECT_EQ(type("arc", 100), "Reports");  // is not in sight
}

TEST_F(Topics, HaveRoomInEverySize) {
    expectRoomForAll([&] { return std::make_unique<Configuration>(table); });
}

}  // namespace classes
