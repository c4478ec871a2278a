// A line for each of the three books: its type, its description and whether its reports are rounded.
// Another type replaces the description.
#pragma once

#include "classes/controls.h"
#include "core/numbered.h"

namespace clientfiles {

class BookRows : public classes::a_container {
    Q_OBJECT

   public:
    // What the lists of types offer: "TX - Tax". The code is the first two characters.
    enum class Rounding { Offered, LeftOut };
    explicit BookRows(const QStringList& types, Rounding rounding = Rounding::Offered);

    static QStringList usualTypes();

    struct Type {
        const char* text;
        const char* whenChosen;  // the description that the book then gets
        const char* whenEmpty;   // and when it is taken into use without one
    };
    struct Book {
        const Type& type() const;  // of the usual ones

        classes::a_combobox*
            cboType;  // a code with an O is shown as the last type, and stays as it is
        classes::a_textbox* txtDescription;
        classes::a_checkbox* chkRound;  // null where it is left out
    };
    core::Numbered<Book, 3> books;

    // The others are switched off. One that is taken back is rounded as it was.
    void setNumberOfBooks(int number);

   private:
    core::Numbered<bool, 3> wasRounded_;
};

}  // namespace clientfiles
