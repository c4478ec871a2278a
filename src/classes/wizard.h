// Tasks that take a person through several steps, one screen after the other. All steps show and change
// the same values, which are a struct of the wizard's own:
//
//     NewClient client;
//     Wizard wizard(2);
//     const bool isFinished = wizard.run([&](int step) -> Wizard::Step {
//         if (step == 1) return std::make_unique<FILE_NEW1>(wizard, client);
//         return std::make_unique<FILE_NEW2>(wizard, client);
//     });
//     if (isFinished) create(client);
//
// blank_form_wizard and blank_wizard_form are the models of steps.
#pragma once

#include "classes/a_form.h"
#include "classes/fields.h"
#include "classes/held_values.h"

namespace classes {

class WizardStep;

class Wizard {
   public:
    explicit Wizard(int steps) : lnFormMax(steps) {}

    int lnFormNo = 1;  // the step to show next; any other number ends the wizard
    const int lnFormMax;
    bool llCancelled = false;

    // Makes one step after the other, as lnFormNo says, and waits until it closes. What has to be done
    // between two steps is done in `make`; when the wizard cannot go on, it says so, sets lnFormNo back
    // and answers nothing. False: the person has cancelled, or not even
    // the first step could be shown.
    using Step = std::unique_ptr<WizardStep>;
    bool run(const std::function<Step(int step)>& make);
};

// A screen of a wizard. It has no close box: only its buttons lead out of it.
class WizardStep : public a_form {
    Q_OBJECT

   public:
    // How one gets from step to step. `Back` is for wizards that collect everything first and work
    // when they are finished; `Previous` for those whose last step works itself, then ends or begins
    // again.
    enum class Buttons { Back, Previous };
    struct Look {
        const char* name;
        QString caption;
        QString heading;
        QString description;
        Buttons buttons = Buttons::Back;
    };
    WizardStep(Wizard& wizard, const Look& look);

    bool hasMoved() const { return hasMoved_; }

   protected:
    // Placing the controls. Each shows its value, and puts it back on the way to another step.
    Fields* const fields;
    template <class Control, class T>
    Control* holds(Control* control, T& value) {
        return values_.hold(control, value);
    }

    void shown() override;  // the cursor begins in the first field

    // The step's own checks, after its values were put back. False: it has said what is wrong.
    virtual bool verify() { return true; }
    virtual void next() { moveTo(number_ + 1); }
    void moveTo(int step);  // 0: the wizard has ended

    a_commandbutton* cmdNext;

   private:
    void giveUp() override;

    Wizard& wizard_;
    const int number_;
    HeldValues values_;
    bool hasMoved_ = false;
};

}  // namespace classes
