#include "classes/controls/a_tree.h"

#include "classes/controls/composed_letters.h"

namespace classes {

a_tree::a_tree(const char* name) {
    setObjectName(name);
    setHeaderHidden(true);
    searchesComposedLetters(this);
}

void a_tree::keyboardSearch(const QString& typed) {
    QList<QTreeWidgetItem*> inSight;  // without what lies in closed groups
    for (QTreeWidgetItem* item = topLevelItem(0); item; item = itemBelow(item))
        inSight += item;
    const int row = sought_.seek(typed, int(inSight.indexOf(currentItem())), int(inSight.size()),
                                 [&](int row) { return inSight[row]->text(0); });
    if (row >= 0) setCurrentItem(inSight[row]);
}

}  // namespace classes
