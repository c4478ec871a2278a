// What the three views of an account have in common: the account's line, lists that choose among the
// rows, the rows that are chosen, totals below them, and buttons. Nothing is changed in them.
#pragma once

#include "classes/a_form.h"
#include "classes/fields.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"

namespace accounts {

class AccountView : public classes::a_form {
    Q_OBJECT

   protected:
    struct Column {
        QByteArray name;
        QString caption;
        int characters;  // that it has room for; the widest one takes what is left, too
        decltype(classes::ShownRows::Column::text) text = {};  // instead of the row's own value
    };
    // The columns are among those of `rows`, which it begins with.
    AccountView(const char* name, const QString& caption, const QString& lcAcctInfo,
                tables::RowList rows, const std::vector<Column>& columns);

    static classes::a_books* makeBooks();  // on the client's default book
    static classes::a_numberbox* makeTotal(const char* name);
    void addButtons(std::initializer_list<QWidget*> buttons);  // the last one closes the view
    void choose(tables::RowList rows);                         // and goes to the first row

    classes::Fields* const above;
    classes::a_grid* const grid;
    QHBoxLayout* const below;
    tables::RowList chosen;
    classes::ShownRows* model;
};

}  // namespace accounts
