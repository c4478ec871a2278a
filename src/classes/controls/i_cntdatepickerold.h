// The date field of earlier releases, whose calendar drops down like a list: however that is closed, the
// field takes its date. Screens have an a_cntdatepicker instead.
#pragma once

#include "classes/controls/a_cntdatepicker.h"

namespace classes {

class i_cntdatepickerold : public a_container {
   public:
    explicit i_cntdatepickerold(const char* name);

    tables::Value entry() const override { return txtDate->entry(); }
    void setEntry(const tables::Value& value) override { txtDate->setEntry(value); }

    a_datebox* const txtDate;
    a_lookup_button* const OleDate;  // F4 presses it

   protected:
    void keyPressEvent(QKeyEvent* event) override;

   private:
    void dropDown();
};

}  // namespace classes
