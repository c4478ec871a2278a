// The place in the account listing where what is sought is typed: a text, an amount or a date, whichever
// the search needs, and how a text is to be compared.
#pragma once

#include "classes/controls.h"
#include "superseded/listing/listing_choices.h"

namespace superseded {

class SearchCriteria : public classes::a_container {
    Q_OBJECT

   public:
    // `search` answers whether the cursor may leave. It runs at Enter and Tab, and when the calendar has
    // closed.
    explicit SearchCriteria(const std::function<bool(classes::LeftBy)>& search);

    void showFor(const ListingChoices& choices);  // the box that they need, with their value
    void readInto(ListingChoices& choices) const;
    void takeCursor();

   private:
    QList<classes::a_textbox*> boxes() const {
        return {txtFilter, txtFilterAmount, cntFilter->txtDate};
    }

    classes::a_textbox* const txtFilter;
    classes::a_numberbox* const txtFilterAmount;
    classes::a_cntdatepicker* const cntFilter;
    classes::a_optiongroup* const opgFilterType;
};

}  // namespace superseded
