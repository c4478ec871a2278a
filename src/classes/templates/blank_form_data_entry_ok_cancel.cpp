#include "classes/templates/blank_form_data_entry_ok_cancel.h"

#include "core/asking.h"
#include "core/client/client_tables.h"

namespace classes {

blank_form_data_entry_ok_cancel::blank_form_data_entry_ok_cancel(const QString& stem)
    : EntryScreen("blank_form_data_entry_ok_cancel", "Company",
                  core::openMember(stem, core::Member::COPRO), {{"COMPANY", "Company"}}) {
    table_description = "company";
    auto* fields = addFields();
    fields->add("Co&mpany", txtCompany = edits("COMPANY", new a_textbox("txtCompany", 50)));
    fields->add("&Federal ID", edits("FID", new a_textbox("txtFID", 15, a_textbox::OneValue)));
    fields->add("Year End", shows("YR_END", new a_datebox("txtYr_End")));
    addButtons({Edit, OK, Cancel});
}

bool blank_form_data_entry_ok_cancel::verify_data() {
    if (!txtCompany->isEmpty()) return true;
    core::asking().tell("COMPANY NOT ENTERED!", "A company name MUST be entered!");
    txtCompany->setFocus();
    return false;
}

}  // namespace classes
