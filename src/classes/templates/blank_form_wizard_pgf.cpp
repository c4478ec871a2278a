#include "classes/templates/blank_form_wizard_pgf.h"

#include "classes/look.h"
#include "core/asking.h"

namespace classes {

namespace {

const QStringList Pages = {"Name", "Use"};
const QStringList Purposes = {"Code and description of the journal.",
                              "What the journal is for. Journals for cash need a bank account."};

const QColor Left(0, 0, 128), Current(255, 0, 0);

}  // namespace

blank_form_wizard_pgf::blank_form_wizard_pgf(const NewJournal& journal)
    : a_form("blank_form_wizard_pgf", "Journal Wizard"), journal(journal) {
    hasCloseBox = false;
    setMinimumSize(560, 320);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(lblPurpose = new a_label({}, "lblPurpose"));
    lines->addWidget(new a_line);
    auto* middle = new QHBoxLayout;
    lines->addLayout(middle, 1);
    middle->addWidget(opgPageSelect = new a_optiongroup("opgPageSelect", Pages, "&Page"));
    middle->addWidget(pgfWizard = new a_pageframe("pgfWizard"), 1);
    pgfWizard->hideTabs();

    NewJournal& held = this->journal;
    auto* fields = new Fields(pgfWizard->addPage(Pages[0]));
    fields->add("&Journal Code",
                values_.hold(new a_textbox("txtJCode", 2, a_textbox::OneValue), held.JCODE));
    fields->add("&Description", values_.hold(new a_textbox("txtDesc", 40), held.DESC));
    fields = new Fields(pgfWizard->addPage(Pages[1]));
    fields->add("Date &Added", values_.hold(new a_cntdatepicker("cntSetup"), held.SETUP));
    fields->add(
        values_.hold(new a_checkbox("chkCash", "For &receipts and disbursements"), held.isForCash));

    cmdBack = new a_commandbutton("cmdBack", "&Back");
    cmdBack->setFocusPolicy(Qt::NoFocus);  // Enter leads from the last field to Next
    cmdNext = new a_commandbutton("cmdNext", "&Next");
    auto* cmdFinished = new a_commandbutton("cmdFinished", "&Finish");
    lines->addLayout(dialogButtons({cmdBack, cmdNext, cmdFinished}));

    const auto goesTo = [this](QPushButton* button, std::function<int()> target) {
        connect(button, &QPushButton::clicked, this, [=, this] { page_changed(target()); });
    };
    goesTo(cmdBack, [this] { return pgfWizard->activePage() - 1; });
    goesTo(cmdNext, [this] { return pgfWizard->activePage() + 1; });
    goesTo(cmdFinished, [this] { return pgfWizard->count() + 1; });
    opgPageSelect->changed = [this] { page_changed(opgPageSelect->chosen()); };
    page_changed(1);
}

void blank_form_wizard_pgf::markOption(int page, const QColor& colour) {
    QWidget* option = opgPageSelect->option(page);
    QPalette colours = option->palette();
    colours.setColor(QPalette::WindowText, colour);
    option->setPalette(colours);
}

void blank_form_wizard_pgf::page_changed(int target, bool cancel) {
    if (!cancel) values_.store();
    if (target > pgfWizard->count()) {
        if (cancel)
            core::asking().tell("CHANGES WERE NOT SAVED!", "Any changes you made were NOT saved!");
        llFinished = !cancel;
        return release();
    }
    markOption(pgfWizard->activePage(), Left);
    pgfWizard->setActivePage(target);
    markOption(target, Current);
    opgPageSelect->choose(target);
    cmdNext->setText(target == pgfWizard->count() ? "Fi&nish" : "&Next");
    cmdBack->setEnabled(target > 1);
    refresh_pgs();
}

void blank_form_wizard_pgf::refresh_pgs() {
    lblPurpose->setText(Purposes[pgfWizard->activePage() - 1]);
    values_.show();
}

}  // namespace classes
