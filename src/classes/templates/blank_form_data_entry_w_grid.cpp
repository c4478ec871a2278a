#include "classes/templates/blank_form_data_entry_w_grid.h"

#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/clock.h"

namespace classes {

using core::asking;

blank_form_data_entry_w_grid::blank_form_data_entry_w_grid(const QString& stem,
                                                           const QString& JCODE,
                                                           std::function<void()> openListing)
    : EntryScreen("blank_form_data_entry_w_grid", "Journals",
                  core::openMember(stem, core::Member::JRLS),
                  {{"JCODE", "Journal Code"}, {"DESC", "Description"}}),
      openListing_(std::move(openListing)) {
    table_description = "journal";
    addList();
    auto* fields = addFields();
    pgfOne->setTabText(1, "Field View");
    fields->add("Date Added", shows("SETUP", new a_datebox("txtSetup")));
    fields->add("Journal Code",
                txtJCode = edits("JCODE", new a_textbox("txtJCode", 2, a_textbox::OneValue)));
    fields->add("Description", txtDesc = edits("DESC", new a_textbox("txtDesc", 40)));
    addButtons({Add, Edit, Next, Prior, Print, Reports, Delete, Cancel});
    button(Print)->setToolTip("Print the current " + noun() + ".");
    addToolbar();
    beginWith(JCODE);
}

void blank_form_data_entry_w_grid::setDefaults(tables::Record& journal) {
    journal.set(journal.layout().field("SETUP"), core::today());
}

// The key of a record that others may refer to stays.
void blank_form_data_entry_w_grid::begun() { txtJCode->setEnabled(de_status == Status::ADD); }

bool blank_form_data_entry_w_grid::verify_data() {
    if (!txtDesc->isEmpty()) return true;
    asking().tell("DESCRIPTION NOT ENTERED!", "A description MUST be entered!");
    txtDesc->setFocus();
    return false;
}

bool blank_form_data_entry_w_grid::verify_key() {
    if (!isTaken("JCODE")) return true;
    asking().tell("DUPLICATE ITEM ENTERED!",
                  "The ITEM you entered has already been entered in the file!");
    txtJCode->setFocus();
    return false;
}

}  // namespace classes
