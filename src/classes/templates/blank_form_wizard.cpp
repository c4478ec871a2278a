#include "classes/templates/blank_form_wizard.h"

#include "core/asking.h"

namespace classes {

bool runJournalWizard(NewJournal& journal) {
    Wizard wizard(2);
    return wizard.run([&](int step) -> Wizard::Step {
        if (step == 1) return std::make_unique<blank_form_wizard>(wizard, journal);
        return std::make_unique<blank_form_wizard2>(wizard, journal);
    });
}

blank_form_wizard::blank_form_wizard(Wizard& wizard, NewJournal& journal)
    : WizardStep(wizard,
                 {.name = "blank_form_wizard",
                  .caption = "New Journal Wizard",
                  .heading = "Code and Description",
                  .description = "Entries are posted under the journal's code. Reports name "
                                 "the journal by its description."}) {
    txtJCode = holds(new a_textbox("txtJCode", 2), journal.JCODE);
    txtJCode->setCapitals();
    fields->add("&Journal Code", txtJCode);
    fields->add("&Description", holds(new a_textbox("txtDesc", 40), journal.DESC));
}

bool blank_form_wizard::verify() {
    if (!txtJCode->isEmpty()) return true;
    core::asking().tell("JOURNAL CODE NOT ENTERED!", "A journal code MUST be entered!");
    txtJCode->setFocus();
    return false;
}

blank_form_wizard2::blank_form_wizard2(Wizard& wizard, NewJournal& journal)
    : WizardStep(wizard, {.name = "blank_form_wizard2",
                          .caption = "New Journal Wizard",
                          .heading = "Use of the Journal",
                          .description = "Journals for cash need a bank account."}) {
    fields->add("&Date Added", holds(new a_cntdatepicker("cntSetup"), journal.SETUP));
    fields->add(
        holds(new a_checkbox("chkCash", "For &receipts and disbursements"), journal.isForCash));
}

}  // namespace classes
