#include "shell/passwords/password_setup.h"

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "shell/passwords/password_file.h"

namespace shell {

using namespace classes;
using core::asking;

namespace {

constexpr struct {
    const char *box, *caption, *inQuestion;
    QString Passwords::*password;
} Changeable[] = {{"txtMaster", "Master Password", "MASTER", &Passwords::pwd_master1},
                  {"txtSub1", "Secondary Password 1", "SECONDARY 1", &Passwords::pwd_sub1},
                  {"txtSub2", "Secondary Password 2", "SECONDARY 2", &Passwords::pwd_sub2}};

}  // namespace

password_setup::password_setup() : a_form("password_setup", "Password Setup") {
    asking().tell("PASSWORD INFORMATION!",
                  "NOTE:  There are two levels of passwords.\n\nThe MASTER password is required "
                  "for certain options, such as, changing passwords or accessing customer credit "
                  "card information.\n\nThe two SECONDARY passwords are used for less sensitive "
                  "options, such as, exiting the driver's late orders program.\n\nYou only need to "
                  "enter a NEW password for the ones you want to change.  If you do not enter a "
                  "new value the password will not be changed.");
    Passwords::load();

    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(look::Gap);
    grid->setVerticalSpacing(look::LineGap);
    grid->addWidget(new a_label("Current"), 0, 1);
    grid->addWidget(new a_label("Change To"), 0, 2);
    for (std::size_t n = 0; n < txtNew.size(); ++n) {
        txtNew[n] = new a_textbox(Changeable[n].box, Passwords::Longest);
        txtNew[n]->setCapitals();
        txtNew[n]->setMinimumWidth(fontMetrics().horizontalAdvance('W') * (Passwords::Longest + 2));
        const int row = int(n) + 1;
        grid->addWidget(new a_label_right_justified(Changeable[n].caption), row, 0);
        grid->addWidget(makeDisplay("", QString(Passwords::Longest, '*'), Passwords::Longest), row,
                        1);
        grid->addWidget(txtNew[n], row, 2);
    }
    cmdChange = makeButton("cmdChange", {}, [this] { isChanging() ? save() : change(); });
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(grid);
    lines->addLayout(dialogButtons({cmdChange}));
    setChanging(false);
}

void password_setup::setChanging(bool isChanging) {
    if (!isChanging) cmdChange->setFocus();
    for (a_textbox* box : txtNew) {
        box->setText({});
        box->setEnabled(isChanging);
    }
    cmdChange->setText(isChanging ? "&Save" : "Change");
}

void password_setup::change() {
    setChanging(true);
    txtNew[0]->setFocus();
    asking().tell(
        "ENTER NEW PASSWORDS",
        "Enter your new passwords and click SAVE to change them!\n\nIf you do not enter a new "
        "password, the old one will be retained.");
}

void password_setup::save() {
    QStringList changing;
    for (std::size_t n = 0; n < txtNew.size(); ++n)
        if (!txtNew[n]->isEmpty()) changing += Changeable[n].inQuestion;
    const auto write = [this] {
        Passwords passwords = Passwords::load();  // another user of the folder may have changed one
        for (std::size_t n = 0; n < txtNew.size(); ++n)
            if (!txtNew[n]->isEmpty()) passwords.*Changeable[n].password = txtNew[n]->text();
        passwords.save();
    };
    if (changing.isEmpty())
        asking().tell("PASSWORDS WERE NOT CHANGED!",
                      "Since you did not enter new passwords, they have not been changed!");
    else if (asking().agree("VERIFY PASSWORD CHANGE!",
                            "CONFIRM:  Change passwords as follows:!\n\n" + changing.join('\n') +
                                "\n\nNOTE:  This would be a good time to WRITE them down!",
                            core::Button::No) &&
             tryTo(write))
        asking().tell("NEW PASSWORDS SAVED!", "Passwords have been successfully changed!");
    setChanging(false);
}

void password_setup::QueryUnload() {
    if (isChanging())
        asking().tell("PASSWORDS WERE NOT CHANGED!", "Passwords will NOT be changed!");
    release();
}

}  // namespace shell
