// The model of all dialogs that ask for something and keep no record; its sample is a span of dates. No
// menu opens it.
#pragma once

#include "classes/a_form.h"

namespace classes {

class blank_form_no_data : public a_form {
    Q_OBJECT

   public:
    blank_form_no_data();

    // What the person has chosen. False: he has cancelled, and the dates mean nothing.
    bool llOk2Continue = false;
    QDate from() const { return cntFrom->date(); }
    QDate to() const { return cntTo->date(); }

   private:
    void ok();

    a_cntdatepicker* cntFrom;
    a_cntdatepicker* cntTo;
};

}  // namespace classes
