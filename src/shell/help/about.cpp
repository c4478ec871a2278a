#include "shell/help/about.h"

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "shell/help/pages.h"

namespace shell {

using namespace classes;
using core::Settings;

namespace {

QWidget* linkTo(const char* name, const QString& shown, const QString& address,
                const QString& tip) {
    return withTip(tip, makeButton<a_hyperlink>(name, shown, [=] { openAddress(address); }));
}

}  // namespace

About::About() : a_form("About", "About " + Settings::gc_AppDesc) {
    auto* fields = new Fields;
    QString caption = "Office Location:";
    for (const QString& line : makers("Address").split('\n'))
        fields->add(std::exchange(caption, {}), new a_label(line));
    fields->add("Phone Numbers:",
                new a_label("Voice " + makers("Telephone") + "  (" + makers("Hours") + ")"));
    fields->add(new a_label("Fax  " + makers("Fax") + "  (24 hours-a-day)"));
    fields->addWide(new a_line);
    fields->add("Website:", linkTo("lnkWebsite", makers("Website"), makers("Website"),
                                   "Click to go to Halvik's website.  Requires internet access!"));
    fields->add("Discussion Board:",
                linkTo("lnkDiscussion", discussionBoard(), discussionBoard(),
                       "Click to go to Halvik's discussion board.  Requires internet access!"));
    fields->add("Email Halvik", linkTo("lnkEmail", makers("Mailbox"), "mailto:" + makers("Mailbox"),
                                       "Send an email to Halvik."));
    fields->addWide(new a_line);
    fields->add("Version Number", makeDisplay("txtVerNum", Settings::gc_VerNum, 20));
    fields->add("Version Date",
                makeDisplay("txtVerDate", core::SayDate(core::settings().gc_VerDate, 1), 20));

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(makeHeading(Settings::gc_AppDesc));
    lines->addWidget(
        new a_label(Settings::gc_AppDesc + " is designed, written, and supported by Halvik!"));
    lines->addWidget(new a_line);
    lines->addLayout(fields);
    lines->addLayout(new Buttons({makeButton("cmdOK", "&OK", [this] { release(); })}));
}

}  // namespace shell
