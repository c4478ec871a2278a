#include "classes/controls/a_tree.h"

#include "classes/controls/composed_letters.h"

namespace classes {

a_tree::a_tree(const char* name) {
    setObjectName(name);
    setHeaderHidden(true);
    searchesComposedLetters(this);
    connect(this, &QTreeWidget::currentItemChanged, this, [this] { sought_.end(); });
}

void a_tree::keyboardSearch(const QString& typed) {
    QList<QTreeWidgetItem*> inSight;  // without what lies in closed groups
    for (QTreeWidgetItem* item = topLevelItem(0); item; item = itemBelow(item))
        inSight += item;
    TypedWord word = sought_;  // which a row that is reached otherwise would end
    const int row = word.seek(
        typed, int(inSight.size()), [&](int row) { return inSight[row]->text(0); },
        int(inSight.indexOf(currentItem())));
    if (row >= 0) setCurrentItem(inSight[row]);
    sought_ = word;
}

}  // namespace classes
