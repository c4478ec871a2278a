// A tree in which typing leads to a row, as in every list.
#pragma once

#include <QTreeWidget>

#include "classes/controls/typed_word.h"

namespace classes {

class a_tree : public QTreeWidget {
   public:
    explicit a_tree(const char* name);

    void keyboardSearch(const QString& typed) override;

   private:
    TypedWord sought_;
};

}  // namespace classes
