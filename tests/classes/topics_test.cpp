#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "classes/a_topics.h"
#include "classes/controls.h"
#include "support/answers.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace classes {

TEST(Topics, LeadToTheirPages) {
    struct {
        const char *key, *parent, *text;
        bool expanded, selected;
        int page;
    } const rows[] = {{"1_", "0_", "General", true, false, 3},
                      {"2_", "1_", "Folders", false, true, 1},
                      {"3_", "1_", "Updates", false, false, 2},
                      {"4_", "0_", "Reports", false, false, 3},
                      {"5_", "0_", "Nowhere", false, false, 4}};
    const QTemporaryDir folder;
    const QString path = folder.filePath("TOPICS.DBF");
    tables::createTable(
        path, *tables::Layout::parse(
                  "KEY C(5), PARENT C(5), TEXT C(40), EXPANDED L, SELECTED L, PAGE N(2)"));
    const tables::Table table(path);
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

    a_pageframe pages("pgfOne");
    for (int i = 0; i < 3; ++i)
        pages.addPage({});
    a_label heading("Configuration");
    a_topics topics("treTopics", pages, heading);
    topics.fill(table);
    EXPECT_EQ(heading.text(), "Folders");
    EXPECT_EQ(pages.activePage(), 1);
    EXPECT_TRUE(topics.topLevelItem(0)->isExpanded());

    topics.fill(table, "Reports");
    EXPECT_EQ(pages.activePage(), 3);
    topics.showTopic("General");  // stands for its first topic
    EXPECT_EQ(heading.text(), "Folders");
    EXPECT_EQ(pages.activePage(), 1);

    Answers answers;
    answers.expect("INVALID PAGE");
    topics.showTopic("Nowhere");
    EXPECT_EQ(heading.text(), "Nowhere");
    EXPECT_EQ(pages.activePage(), 1);
}

}  // namespace classes
