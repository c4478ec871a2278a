#include "shell/composer/email_recall.h"

#include "classes/controls/a_pathbox.h"
#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/dates.h"
#include "tables/unit.h"

namespace shell {

using namespace classes;

namespace {

QString timeSent(const tables::Record& row) {
    return core::SayDate(row.time(row.layout().field("SENT")), 7);
}

}  // namespace

EMAIL_RECALL::EMAIL_RECALL(const tables::Table& EMAILS_SENT, const QString& lcDefault)
    : a_form("EMAIL_RECALL", "Recall Previously Sent Email"),
      EMAILS_SENT(EMAILS_SENT),
      rows_(EMAILS_SENT,
            {{"E_TO", "Emailed To (email address)"}, {"SENT", "Date / Time Sent", timeSent}}),
      txtSearch(new a_searchbox("txtSearch")),
      grdEmails(new a_grid("grdEmails")) {
    rows_.sortByKey(tables::Order::valueOf(EMAILS_SENT.field("E_TO")));
    grdEmails->setModel(&rows_);
    grdEmails->setMinimumWidth(fontMetrics().averageCharWidth() * 100);
    txtSearch->setFieldLength(ComposedMail::LongestLine);
    txtSearch->setCaseSensitive();

    auto* search = new Fields;
    search->add("Search", {txtSearch, makeHint("( Case Sensitive )")});
    auto* details = new Fields;
    details->add("Subject", txtE_Subj = makeWideDisplay("txtE_Subj"));
    details->add("Attachment", txtE_ATTACH = new a_pathbox("txtE_ATTACH"));
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(search);
    lines->addWidget(grdEmails, 1);
    lines->addLayout(details);
    lines->addLayout(dialogButtons({makeButton("cmdView", "&View Message", [this] { view(); }),
                                    makeButton("cmdDelete", "&Delete", [this] { remove(); }),
                                    makeButton("cmdOK", "&OK", [this] { take(); })}));

    connect(grdEmails, &a_grid::rowChanged, this, &EMAIL_RECALL::showCurrent);
    connect(grdEmails, &a_grid::rowChosen, this, &EMAIL_RECALL::take);
    connect(txtSearch, &a_searchbox::cancelled, this, &a_form::release);
    connect(txtSearch, &a_searchbox::searched, this,
            [this](const tables::Value& text) { grdEmails->goToRow(rows_.find(text)); });
    connect(txtSearch, &a_searchbox::entered, this, [this](const tables::Value& text) {
        if (rows_.matches(grdEmails->currentRow(), text)) take();
    });
    grdEmails->goToRow(std::max(0, rows_.find(lcDefault)));
}

std::optional<ComposedMail> EMAIL_RECALL::current() const {
    const tables::RecordNumber number = rows_.numberAt(grdEmails->currentRow());
    return number ? std::optional(sentMailIn(EMAILS_SENT.record(number))) : std::nullopt;
}

void EMAIL_RECALL::showCurrent() {
    const ComposedMail mail = current().value_or(ComposedMail());
    txtE_Subj->setText(mail.E_SUBJ);
    txtE_ATTACH->setText(mail.E_ATTACH);
}

void EMAIL_RECALL::take() {
    selected = current();
    release();
}

void EMAIL_RECALL::remove() {
    const std::optional<ComposedMail> mail = current();
    if (!mail || !core::asking().agree(
                     "DELETE EMAIL?",
                     "Are you sure you want to DELETE the following email?\n\nTO:  " + mail->E_TO +
                         "\n\nSUBJECT:  " + mail->E_SUBJ + "\n\nATTACHMENT:  " + mail->E_ATTACH,
                     core::Button::No))
        return;
    const int row = grdEmails->currentRow();
    tables::erase(EMAILS_SENT, rows_.numberAt(row));
    txtSearch->setFocus();  // with the cursor in it, the list would choose a row of its own
    rows_.renew();
    grdEmails->goToRow(row);
    showCurrent();
}

void EMAIL_RECALL::view() {
    if (const auto mail = current()) EMAIL_RECALL_VIEW_MSG(*mail).run();
}

EMAIL_RECALL_VIEW_MSG::EMAIL_RECALL_VIEW_MSG(const ComposedMail& mail)
    : a_form("EMAIL_RECALL_VIEW_MSG", "View Message") {
    a_editbox* edtE_Msg = makeLongDisplay("edtE_Msg", mail.E_MSG);
    edtE_Msg->setFocusPolicy(Qt::StrongFocus);  // a long one is read with the keys, too
    edtE_Msg->setMinimumSize(fontMetrics().averageCharWidth() * 80,
                             fontMetrics().lineSpacing() * 14);
    auto* fields = new Fields;
    fields->add("Subject", makeWideDisplay("txtE_Subj", mail.E_SUBJ));
    fields->add("To", makeWideDisplay("txtE_To", mail.E_TO));
    fields->add("Message", edtE_Msg);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(new Buttons({makeButton("cmdOK", "&OK", [this] { release(); })}));
}

}  // namespace shell
