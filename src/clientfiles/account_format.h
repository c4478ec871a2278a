// The length of account numbers and their format, which follows it, with the button that explains
// formats.
#pragma once

#include "classes/controls.h"
#include "classes/fields.h"
#include "core/asking.h"

namespace clientfiles {

// The controls belong to the screen in which they are placed.
class AccountFormat {
   public:
    // `firstHelp` is the icon of the first of the three explanations.
    explicit AccountFormat(core::Icon firstHelp);
    AccountFormat(const AccountFormat&) = delete;

    classes::a_spinner* const spnACLen;
    classes::a_textbox* const txtACPic;
    classes::a_commandbutton* const cmdHelp;

    void addTo(classes::Fields& fields);
    std::function<void()> lengthChanged;  // by the person; the format has followed
};

}  // namespace clientfiles
