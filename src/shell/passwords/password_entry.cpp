#include "shell/passwords/password_entry.h"

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"

namespace shell {

using namespace classes;

password_entry::password_entry(bool master_only)
    : a_form("password_entry", "Password Entry"),
      master_only(master_only),
      txtPassword(new a_textbox("txtPassword", Passwords::Longest)) {
    hasCloseBox = false;
    txtPassword->setAsterisks();
    auto* fields = new Fields;
    fields->add("Enter Password", txtPassword);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new a_label("Password required for this option!"));
    lines->addLayout(fields);
    lines->addLayout(dialogButtons({makeButton("cmdOK", "&OK", [this] { check(); })}));
}

void password_entry::check() {
    constexpr int Tries = 3;
    password_ok = passwords_.accepts(txtPassword->text(), master_only);
    if (password_ok) return release();
    txtPassword->setText({});
    txtPassword->setFocus();
    core::asking().tell("INVALID PASSWORD!",
                        QString("Password entered is not VALID!\n\nYou have %1 tries left!")
                            .arg(Tries - ++number_of_tries));
    if (number_of_tries == Tries) release();
}

}  // namespace shell
