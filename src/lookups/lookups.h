// Windows in which a person picks a code or an account. The caller gathers what there is to choose from:
//
//     const Choice choice = LOOKUP_ONE_FIELD("Department", codes, {"CODE", "Group Code", 25}, txtG1->text());
//     if (choice) txtG1->put(choice.lcNewValue1);
//
// `default_value` is where the list opens: on the first row that begins with it.
#pragma once

#include "classes/lists/list_rows.h"

namespace lookups {

using LookupColumn = classes::ListRows::Column;

// What was picked; false when nothing was.
struct Choice {
    QString lcNewValue1;             // of the first column
    QString lcNewValue2;             // and of the second
    std::size_t row = 0;             // in the list, unless the account is a new one
    bool llNewAccountAdded = false;  // it is in the chart of accounts, but not in the list

    explicit operator bool() const { return !lcNewValue1.isEmpty(); }
};

Choice LOOKUP_ONE_FIELD(const QString& caption, const tables::RowList& LU_DATA,
                        const LookupColumn& column, const QString& default_value = {});
Choice LOOKUP_TWO_FIELDS(const QString& caption, const tables::RowList& LU_DATA,
                         const LookupColumn& first, const LookupColumn& second,
                         const QString& default_value = {});
// Its button New opens FILE_ADD_ACCOUNT_NUMBER, which answers a LOOKUP::Account. That is picked at once.
Choice LOOKUP_TWO_FIELDS_WITH_NEW(const QString& caption, const tables::RowList& LU_DATA,
                                  const LookupColumn& first, const LookupColumn& second,
                                  const QString& default_value = {});

}  // namespace lookups
