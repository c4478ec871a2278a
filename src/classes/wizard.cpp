#include "classes/wizard.h"

#include "classes/controls/labels.h"
#include "classes/look.h"

namespace classes {

namespace {

// Steps of one wizard have the same size, so that the buttons stay below the mouse.
constexpr QSize SmallestStep(560, 380);
constexpr int DescriptionLines = 2;

}  // namespace

bool Wizard::run(const std::function<Step(int step)>& make) {
    while (lnFormNo >= 1 && lnFormNo <= lnFormMax) {
        const Step step = make(lnFormNo);
        if (!step) {
            llCancelled = lnFormNo < 1;  // there is no step to go back to
            continue;
        }
        step->run();
        // The system may end the program and close every screen.
        if (!step->hasMoved()) llCancelled = true;
        if (llCancelled) break;
    }
    return !llCancelled;
}

WizardStep::WizardStep(Wizard& wizard, const Look& look)
    : a_form(look.name, look.caption),
      fields(new Fields),
      wizard_(wizard),
      number_(wizard.lnFormNo) {
    hasCloseBox = false;
    setMinimumSize(SmallestStep);
    const bool isFirst = number_ == 1, isLast = number_ == wizard.lnFormMax;
    const bool hasBack = look.buttons == Buttons::Back;

    auto* lines = new QVBoxLayout(this);
    auto* top = new QHBoxLayout;
    top->addWidget(makeHeading(look.heading, "lblWizardName"), 1);
    auto* step =
        new a_label(QString("Step %1 of %2").arg(number_).arg(wizard.lnFormMax), "lblStep");
    step->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    top->addWidget(step);
    lines->addLayout(top);
    if (!look.description.isEmpty()) {
        auto* description = new a_label(look.description, "lblDescription");
        description->setWordWrap(true);
        description->setAlignment(Qt::AlignLeft | Qt::AlignTop);
        description->setMinimumHeight(DescriptionLines * description->fontMetrics().lineSpacing());
        lines->addWidget(description);
    }
    lines->addWidget(new a_line);
    lines->addSpacing(look::Gap);
    lines->addLayout(fields, 1);
    lines->addSpacing(look::Gap);
    lines->addWidget(new a_line);

    auto* back = hasBack ? new a_commandbutton("cmdBack", "&Back")
                         : new a_commandbutton("cmdPrior", "<  &Previous");
    cmdNext = new a_commandbutton("cmdNext", !hasBack ? "&Next  >"
                                             : isLast ? "&Finished"
                                                      : "&Next");
    back->setFocusPolicy(Qt::NoFocus);  // Enter leads from the last field to Next
    if (hasBack)
        back->setEnabled(!isFirst);
    else if (isFirst)
        back->hide();
    lines->addLayout(dialogButtons({back, cmdNext}));

    connect(back, &QPushButton::clicked, this, [this] {
        values_.store();
        moveTo(number_ - 1);
    });
    connect(cmdNext, &QPushButton::clicked, this, [this] {
        values_.store();
        if (verify()) next();
    });
}

// The buttons were made before the fields, and Qt would begin with them.
void WizardStep::shown() {
    cmdCancel->setFocus();
    focusNextChild();
}

void WizardStep::moveTo(int step) {
    wizard_.lnFormNo = step;
    hasMoved_ = true;
    release();
}

void WizardStep::giveUp() {
    wizard_.llCancelled = true;
    moveTo(0);
}

}  // namespace classes
