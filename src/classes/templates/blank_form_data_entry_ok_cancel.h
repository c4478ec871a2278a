// The model of all screens that show one record and let it be changed in place; its sample is the company
// profile. No menu opens it.
#pragma once

#include "classes/entry_screen.h"

namespace classes {

class blank_form_data_entry_ok_cancel : public EntryScreen {
    Q_OBJECT

   public:
    explicit blank_form_data_entry_ok_cancel(const QString& stem);

   protected:
    bool verify_data() override;

   private:
    a_textbox* txtCompany;
};

}  // namespace classes
