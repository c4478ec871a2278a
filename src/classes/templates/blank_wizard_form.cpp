#include "classes/templates/blank_wizard_form.h"

#include "core/asking.h"

namespace classes {

using core::asking;

void runSpanWizard(Span& span) {
    Wizard wizard(2);
    wizard.run([&](int step) -> Wizard::Step {
        if (step == 1) return std::make_unique<blank_wizard_form>(wizard, span);
        return std::make_unique<blank_wizard_form2>(wizard, span);
    });
}

blank_wizard_form::blank_wizard_form(Wizard& wizard, Span& span)
    : WizardStep(wizard, {.name = "blank_wizard_form",
                          .caption = "Days Wizard",
                          .heading = "Beginning",
                          .description = "The first day is counted, too.",
                          .buttons = Buttons::Previous}) {
    fields->add("&From", holds(new a_cntdatepicker("cntFrom"), span.from));
}

blank_wizard_form2::blank_wizard_form2(Wizard& wizard, Span& span)
    : WizardStep(wizard, {.name = "blank_wizard_form2",
                          .caption = "Days Wizard",
                          .heading = "End",
                          .description = "Next counts the days.",
                          .buttons = Buttons::Previous}),
      span_(span) {
    fields->add("&To", cntTo = holds(new a_cntdatepicker("cntTo"), span.to));
}

bool blank_wizard_form2::verify() {
    if (span_.from.isValid() && span_.to >= span_.from) return true;
    asking().tell("INVALID DATES!", "The last date is before the first one!");
    cntTo->setFocus();
    return false;
}

void blank_wizard_form2::next() {
    const qint64 days = span_.from.daysTo(span_.to) + 1;
    const bool another = asking().agree(
        "COUNT AGAIN?", QString("%1 days.\n\nDo you wish to count others?").arg(days),
        core::Button::No);
    moveTo(another ? 1 : 0);
}

}  // namespace classes
