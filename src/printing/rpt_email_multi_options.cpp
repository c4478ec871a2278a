#include "printing/rpt_email_multi_options.h"

#include <QKeyEvent>

#include "classes/fields.h"
#include "classes/look.h"

namespace printing {

using namespace classes;

RPT_EMAIL_MULTI_OPTIONS::RPT_EMAIL_MULTI_OPTIONS()
    : a_form("RPT_EMAIL_MULTI_OPTIONS", "Email Sending Options") {
    opgEmailOptions = new a_optiongroup(
        "opgEmailOptions",
        {"Send a separate email for each address in the TO field.",
         "Send a separate email for each block of 25 email addresses.", "Do not send emails."});
    auto* options = static_cast<QBoxLayout*>(opgEmailOptions->layout());
    const auto addNote = [&](int option, const QString& advantage) {
        auto* note = new a_label(advantage +
                                 "  If there are any email addresses included in the CC or BCC "
                                 "fields, they will be sent with the first email.");
        note->setWordWrap(true);
        note->setAlignment(Qt::AlignTop);
        note->setFixedHeight(3 * fontMetrics().lineSpacing());
        note->setContentsMargins(21, 0, 0, 0);  // below the option's text
        options->insertWidget(options->indexOf(opgEmailOptions->option(option)) + 1, note);
    };
    addNote(1, "Slower, but more reliable.");
    addNote(2, "Faster than individual emails for each email address.");

    auto* why = new a_label(
        "These options are provided when more than 25 email addresses are included in the TO field "
        "to ensure that your email is not blocked by spam filters or internet service providers.");
    why->setWordWrap(true);
    why->setMinimumWidth(fontMetrics().averageCharWidth() * 80);
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, &a_form::release);

    auto* lines = new QVBoxLayout(this);
    lines->setSpacing(look::Gap);
    lines->addWidget(why);
    lines->addWidget(new a_line);
    lines->addWidget(opgEmailOptions);
    lines->addLayout(new Buttons({cmdOK}));
}

void RPT_EMAIL_MULTI_OPTIONS::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape) opgEmailOptions->choose(int(EmailOption::NotAtAll));
    a_form::keyPressEvent(event);
}

}  // namespace printing
