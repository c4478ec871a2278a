#include "clientfiles/account_format.h"

#include "classes/controls/labels.h"
#include "core/accounts.h"

namespace clientfiles {

using namespace classes;
using core::asking;
using core::Icon;

namespace {

constexpr int Longest = 20;

void explainFormats(Icon firstHelp) {
    asking().tell("FORMATTING ACCOUNT NUMBERS!",
                  "The data you enter in this field will make entering your general ledger account "
                  "numbers easier.  There are four characters that can be used to designate the "
                  "format of your account number.\n\n"
                  "9 ... Allows the entry of numeric characters (0 - 9)\n"
                  "- ... The hyphen can be used as a separator character\n"
                  "A ... Allows the entry of only alpha characters (A - Z)\n"
                  "X ... Permits the entry of any character\n\n"
                  "Press any key to see some examples!",
                  firstHelp);
    asking().tell("EXAMPLE #1 - FORMATTING ACCOUNT NUMBERS!",
                  "Assume your account number is D86-63510, where the first 3 characters are the "
                  "department number, and the 5 characters after the hyphen are the account "
                  "number.\n\n"
                  "After changing the Account Length field to 9, you would enter A99-99999 in the "
                  "Account Format field.\n\n"
                  "This would only allow an alpha character for the first character, numeric for "
                  "the next two, automatically insert the hyphen, and then only allow numeric for "
                  "the next 5 characters.",
                  Icon::Information);
    asking().tell("EXAMPLE #2 - FORMATTING ACCOUNT NUMBERS!",
                  "Assume the same account number D86-63510, however, sometimes the first letter "
                  "will be alpha and sometimes it will be numeric.\n\n"
                  "In this case, the Account Format would be changed from A99-99999 to X99-99999.  "
                  "The X would allow the entry of any character for the first character.",
                  Icon::Information);
}

}  // namespace

AccountFormat::AccountFormat(Icon firstHelp)
    : spnACLen(new a_spinner("spnACLen", 1, Longest)),
      txtACPic(new a_textbox("txtACPic", Longest)),
      cmdHelp(new a_dots_button("cmdHelp", "  ?  ")) {
    txtACPic->setCapitals();
    txtACPic->valid = [this](LeftBy) {
        return core::VALID_AC_PICTURE(txtACPic->text(), spnACLen->value());
    };
    spnACLen->changed = [this] {
        const int length = spnACLen->value();
        const QString format = txtACPic->text().trimmed().leftJustified(length, 'X', true);
        txtACPic->setLength(length);
        txtACPic->setText(format);
        if (lengthChanged) lengthChanged();
    };
    cmdHelp->setToolTip("How to format your account numbers.");
    cmdHelp->setFocusPolicy(Qt::NoFocus);  // Enter leads on from the format, not into the help
    QObject::connect(cmdHelp, &QPushButton::clicked, [firstHelp] { explainFormats(firstHelp); });
}

void AccountFormat::addTo(Fields& fields) {
    fields.add("Account &Length",
               {spnACLen, captionInLine("Account &Format", txtACPic), txtACPic, cmdHelp});
}

}  // namespace clientfiles
