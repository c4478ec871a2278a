#include "shell/errors/error_form.h"

#include "classes/controls/paragraph.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/configuration/settings.h"
#include "platform/processes.h"
#include "printing/report_form.h"
#include "shell/help/pages.h"

namespace shell {

using namespace classes;

namespace {

// With the captions of number, message, statement, procedure and line.
Fields* faultFields(const Fault& fault, const QStringList& captions) {
    auto* fields = new Fields;
    a_editbox* edtMessage = makeLongDisplay("edtErrorMsg", fault.lcErrorMsg);
    edtMessage->setFixedHeight(edtMessage->fontMetrics().lineSpacing() * 2 + 16);
    fields->add(captions[0], makeDisplay("txtErrorNo", QString::number(fault.lnErrorNo), 10));
    fields->add(captions[1], edtMessage);
    fields->add(captions[2], makeWideDisplay("txtSyntax", fault.lcErrorMsg2));
    fields->add(captions[3], makeWideDisplay("txtProcedure", fault.lcProc));
    fields->add(captions[4], makeDisplay("txtLineNo", QString::number(fault.lnLineNo), 10));
    return fields;
}

report_writer::Values faultValues(const Fault& fault) {
    report_writer::Values values;
    values.set("lnErrorNo", fault.lnErrorNo);
    values.set("lcErrorMsg", fault.lcErrorMsg);
    values.set("lcErrorMsg2", fault.lcErrorMsg2);
    values.set("lcProc", fault.lcProc);
    values.set("lnLineNo", fault.lnLineNo);
    return values;
}

// The layouts print values alone, once for each row.
tables::RowList ErrorCursor() {
    tables::RowList rows("ERRORFIELD C(10)");
    rows.add(QString());
    return rows;
}

a_commandbutton* suspendButton(a_form& screen) {
    return makeButton("cmdSuspend", "&Suspend", [&screen] {
        if (core::settings().glDevelopment) platform::stopInDebugger();
        screen.release();
    });
}

}  // namespace

ERROR_FORM_DEVELOPER::ERROR_FORM_DEVELOPER(const Fault& fault)
    : a_form("ERROR_FORM_DEVELOPER", "Developer's Error Information") {
    allow_resize = false;
    const auto print = [=, this] {
        printing::printWithDialog("error_report_developer", ErrorCursor(), faultValues(fault));
        release();
    };
    auto* lines = new QVBoxLayout(this);
    lines->addStrut(fontMetrics().averageCharWidth() * 100);
    lines->addLayout(
        faultFields(fault, {"Error #", "Error Message", "Syntax", "Procedure", "Line Number"}));
    lines->addLayout(
        dialogButtons({makeButton("cmdPrint", "&Print", print), suspendButton(*this)}));
}

ERROR_FORM::ERROR_FORM(const Fault& fault)
    : a_form("ERROR_FORM", core::Settings::gc_AppDesc + " Error Encountered!"), fault_(fault) {
    allow_resize = false;
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(
        new a_label("The following information will help identify the cause of the error:"));
    auto* halves = new QHBoxLayout;
    halves->addLayout(
        faultFields(fault,
                    {"Error Number: ", "Error Message:", "Syntax:", "Procedure:", "Line Number:"}),
        1);
    halves->addLayout(replyTo());
    lines->addLayout(halves);
    lines->addWidget(new a_label(
        "Enter any additional information that may help identify what caused your error:"));
    lines->addWidget(edtInfo = new a_editbox("edtInfo"));
    lines->addWidget(
        makeParagraph("Print and fax to Halvik at " + makers("Fax") +
                          " for evaluation and error correction.  Or, you may call Halvik at " +
                          makers("Telephone") + " from " + makers("Hours") + '.',
                      150));
    lines->addWidget(whatToTryFirst());

    const auto preview = [this] {
        printing::REPORT_FORM("Error_Report", ErrorCursor(), reportValues(), "V", "Error Report");
    };
    Buttons* buttons = dialogButtons({makeButton("cmdPrint", "&Print", [this] { print(); }),
                                      makeButton("cmdPreview", "Pre&view", preview)});
    if (core::settings().glDevelopment) buttons->addWidget(suspendButton(*this));
    lines->addLayout(buttons);
}

QLayout* ERROR_FORM::replyTo() {
    auto* fields = new Fields;
    fields->add("Reply to:  Name", txtName = new a_textbox("txtName", 30));
    fields->add("Phone", txtPhone = new a_textbox("txtPhone"));
    fields->add("Fax", txtFax = new a_textbox("txtFax"));
    fields->add("Email Address", txtEmail = new a_textbox("txtEmail", 40, a_textbox::OneValue));
    for (a_textbox* number : {txtPhone, txtFax})
        number->setMask("(999)999-9999");
    return fields;
}

QWidget* ERROR_FORM::whatToTryFirst() {
    auto* frame =
        new QGroupBox("[  Prior to faxing or calling Halvik, try one of the following  ]");
    auto* grid = new QGridLayout(frame);
    grid->addWidget(
        new a_label(
            "1.  Download the latest upgrade by using the Update Ulmira option in the Help Menu."),
        0, 0);
    grid->addWidget(
        new a_label(
            "2.  Review our online discussion board for more information about your error."),
        1, 0);
    grid->addWidget(withTip("Go to online discussion board.",
                            makeButton("cmdDiscussion", "Discussion Board",
                                       [] { openAddress(discussionBoard()); })),
                    0, 1, 2, 1, Qt::AlignRight);
    return frame;
}

report_writer::Values ERROR_FORM::reportValues() const {
    report_writer::Values values = faultValues(fault_);
    values.set("lcInfo", edtInfo->toPlainText());
    values.set("lcName", txtName->text());
    values.set("lcPhoneNumber", txtPhone->text());
    values.set("lcFaxNumber", txtFax->text());
    values.set("lcEmail", txtEmail->text());
    return values;
}

void ERROR_FORM::print() {
    const core::Message question = {
        "No Explanation Entered!",
        "If may be difficult to determine the cause of the error you encountered without a detail "
        "explanation of what you did just prior to the error!\n\nDo you want to enter a detailed "
        "explanation before printing?",
        core::Icon::Stop, core::Buttons::YesNo};
    if (edtInfo->toPlainText().trimmed().isEmpty() &&
        core::asking().show(question) == core::Button::Yes)
        return edtInfo->setFocus();
    printing::printWithDialog("Error_Report", ErrorCursor(), reportValues());
    release();
}

}  // namespace shell
