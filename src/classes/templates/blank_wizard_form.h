// The model of wizards whose last step does the work itself and then ends, or begins again; its sample
// counts the days between two dates. No menu opens it.
#pragma once

#include "classes/wizard.h"

namespace classes {

struct Span {
    QDate from = {}, to = {};
};

void runSpanWizard(Span& span);

class blank_wizard_form : public WizardStep {
    Q_OBJECT

   public:
    blank_wizard_form(Wizard& wizard, Span& span);
};

class blank_wizard_form2 : public WizardStep {
    Q_OBJECT

   public:
    blank_wizard_form2(Wizard& wizard, Span& span);

   protected:
    bool verify() override;
    void next() override;

   private:
    const Span& span_;
    a_cntdatepicker* cntTo;
};

}  // namespace classes
