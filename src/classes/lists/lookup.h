// The window in which a person picks a record of a table, or a row of a list: LOOKUP_ONE_FIELD, or with
// two columns LOOKUP_TWO_FIELDS.
//
//     LOOKUP groups("Department", openMember(stem, Member::LUPS), {{"CODE", "Group Code"}}, isDepartment);
//     groups.startWith(txtGroup->text());
//     groups.run();
//     if (!groups.lcNewValue1.isEmpty()) ...
#pragma once

#include "classes/a_form.h"
#include "classes/lists/list_view.h"
#include "classes/lists/record_list.h"

namespace classes {

class LOOKUP : public a_form {
    Q_OBJECT

   public:
    LOOKUP(const QString& caption, const tables::Table& table,
           std::vector<RecordList::Column> columns, tables::Filter only = {});
    LOOKUP(const QString& caption, std::unique_ptr<SortedRows> rows);

    // The list opens on the first row that begins with this text.
    void startWith(const QString& text);
    // Gives the window a button for new accounts (LOOKUP_TWO_FIELDS_WITH_NEW): `add` answers number and
    // name of the account that it has added, or nothing. A new one is chosen at once.
    using Account = std::pair<QString, QString>;
    void offerNew(std::function<std::optional<Account>()> add);
    bool isEmpty() const { return rows_->rowCount() == 0; }

    // What the columns say in the chosen row, and the number of its record, or of the row in its list
    // from 1; empty when none was chosen.
    QString lcNewValue1, lcNewValue2;
    tables::RecordNumber record = 0;
    bool llNewAccountAdded = false;

   protected:
    virtual void added(const Account& account);  // by New
    virtual void notAdded();

    const std::unique_ptr<SortedRows> rows_;
    ListView* list_;
    a_commandbutton* const cmdNew_;
    a_commandbutton* const cmdSelect_;

   private:
    void select();
};

}  // namespace classes
