// The model of wizards that collect everything first and work when they are finished; its sample asks for
// a journal. No menu opens it.
#pragma once

#include "classes/wizard.h"

namespace classes {

// What the steps show and change.
struct NewJournal {
    QString JCODE = {}, DESC = {};
    QDate SETUP = {};
    bool isForCash = false;
};

// Opens the steps. True: they are finished, and the work may follow.
bool runJournalWizard(NewJournal& journal);

class blank_form_wizard : public WizardStep {
    Q_OBJECT

   public:
    blank_form_wizard(Wizard& wizard, NewJournal& journal);

   protected:
    bool verify() override;

   private:
    a_textbox* txtJCode;
};

class blank_form_wizard2 : public WizardStep {
    Q_OBJECT

   public:
    blank_form_wizard2(Wizard& wizard, NewJournal& journal);
};

}  // namespace classes
