// A line for each of the three books: its type, its description and whether its reports are rounded.
#pragma once

#include "classes/controls.h"
#include "core/numbered.h"

namespace clientfiles {

class BookRows : public classes::a_container {
    Q_OBJECT

   public:
    // What the lists of types offer: "TX - Tax". The code is the first two characters.
    explicit BookRows(const QStringList& types);

    struct Book {
        classes::a_combobox*
            cboType;  // a code with an O is shown as the last type, and stays as it is
        classes::a_textbox* txtDescription;
        classes::a_checkbox* chkRound;
    };
    core::Numbered<Book, 3> books;

    void setNumberOfBooks(int number);  // the others are switched off
};

}  // namespace clientfiles
