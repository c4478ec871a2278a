// A tree of topics beside a page set: choosing a topic shows its page and puts its name over it.
//
// The topics stand in a table (KEY, PARENT, TEXT, EXPANDED, SELECTED, PAGE), parents before their
// children, those of the top level under "0_". A topic of the top level that has children stands for
// the first of them.
#pragma once

#include <QLabel>

#include "classes/controls/a_pageframe.h"
#include "classes/controls/a_tree.h"
#include "tables/table.h"

namespace classes {

class a_topics : public a_tree {
    Q_OBJECT

   public:
    a_topics(const char* name, a_pageframe& pages, QLabel& heading);

    // Shows the table's selected topic, or the one with this text; neither of them when there is none.
    void fill(const tables::Table& topics, const QString& topic = {});
    void showTopic(const QString& topic);
    void showPage(int page);  // chooses the first topic that has it

   protected:
    QSize sizeHint() const override;

   private:
    void choose(QTreeWidgetItem& item);

    a_pageframe& pages_;
    QLabel& heading_;
};

}  // namespace classes
