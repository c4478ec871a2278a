// The model of wizards that are one screen with a page for each step; its sample asks for a journal. No
// menu opens it.
#pragma once

#include "classes/a_form.h"
#include "classes/templates/blank_form_wizard.h"

namespace classes {

class blank_form_wizard_pgf : public a_form {
    Q_OBJECT

   public:
    explicit blank_form_wizard_pgf(const NewJournal& journal);

    // False: the person has cancelled, and the journal means nothing.
    bool llFinished = false;
    NewJournal journal;

   protected:
    void QueryUnload() override { page_changed(pgfWizard->count() + 1, true); }

   private:
    // Goes to this page. One beyond the last ends the wizard.
    void page_changed(int target, bool cancel = false);
    void refresh_pgs();
    void markOption(int page, const QColor& colour);

    HeldValues values_;
    a_optiongroup* opgPageSelect;
    a_label* lblPurpose;
    a_pageframe* pgfWizard;
    a_commandbutton *cmdBack, *cmdNext;
};

}  // namespace classes
