// A screen on which records are looked at, added and edited.
#pragma once

#include "classes/a_form.h"

namespace classes {

class a_form_data_entry : public a_form {
    Q_OBJECT

   public:
    using a_form::a_form;

    // Looking, adding or editing.
    enum class Status { DEFAULT, ADD, EDIT };
    Status de_status = Status::DEFAULT;

    // Switches the fields by the status: all that stand on the screen itself or on a page of its page
    // set and have turn_on_off.
    void fields_on_off();
};

}  // namespace classes
