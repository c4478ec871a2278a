// The two lines of a screen in which a range of the selected client's accounts is chosen: a number that
// is typed or picked, and the account's name. They begin with the whole chart, and where nobody has chosen
// another end, it is that of the chart as colleagues have it by now.
//
//     accounts_ = new AccountRangeBoxes(*this, *fields);
//     ...
//     if (accounts_->range().holds(ACNO)) ...
#pragma once

#include "classes/a_form.h"
#include "classes/fields.h"
#include "lookups/account_range.h"

namespace lookups {

class AccountRangeBoxes : public QObject {
   public:
    // Adds txtBeg and txtEnd to the fields, behind these captions. It belongs to the screen.
    AccountRangeBoxes(classes::a_form& screen, classes::Fields& fields,
                      const QString& start = "&Start", const QString& end = "&End");

    AccountRange range();

   private:
    struct Limit {
        classes::a_textbox *number, *name;
        classes::a_lookup_button* lookup;
        QString ofChart = {};
        QString prior = {};  // the last number that the box has accepted; a picked one is none
    };
    void add(classes::Fields& fields, const QString& caption, Limit& limit, const QString& title);
    void followChart();
    void begin(Limit& limit, const tables::Record& account);
    bool accepts(Limit& limit);
    void pick(Limit& limit, const QString& title);

    const tables::Table COA;
    Limit beginning_, end_;
    QString current_;  // the account that was found last; the pick lists open there
};

}  // namespace lookups
