#include "lookups/account_range_boxes.h"

#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "lookups/accounts.h"
#include "tables/cursor.h"

namespace lookups {

using namespace classes;

namespace {

QWidget* nextByTab(const QWidget* box) {
    QWidget* next = box->nextInFocusChain();
    while (next != box && !(next->isEnabled() && next->focusPolicy() & Qt::TabFocus))
        next = next->nextInFocusChain();
    return next;
}

}  // namespace

AccountRangeBoxes::AccountRangeBoxes(a_form& screen, Fields& fields, const QString& start,
                                     const QString& end)
    : QObject(&screen), COA(openMember(core::selectedClient().gcFileSelected, core::Member::COA)) {
    const int numbers = COA.field("ACNO").width, names = COA.field("ACNA").width;
    beginning_ = {new a_textbox("txtBeg", numbers, a_textbox::OneValue),
                  new a_textbox("txtBegACName", names), new a_lookup_button("cmdLU_ACNO")};
    end_ = {new a_textbox("txtEnd", numbers, a_textbox::OneValue),
            new a_textbox("txtEndACName", names), new a_lookup_button("A_lookup_button1")};
    add(fields, start, beginning_, "Beginning Accounts Lookup");
    add(fields, end, end_, "Ending Accounts Lookup");
    followChart();
}

AccountRange AccountRangeBoxes::range() {
    followChart();
    return {beginning_.number->text(), end_.number->text()};
}

void AccountRangeBoxes::followChart() {
    const auto follow = [this](Limit& limit, const tables::Record& account) {
        const bool isChosen = limit.number->text() != limit.ofChart;
        if (!isChosen && account.text(COA.field("ACNO")) != limit.ofChart) begin(limit, account);
    };
    if (const auto ends = AccountRange::whole(COA)) {
        follow(beginning_, ends->first);
        follow(end_, ends->second);
    }
}

void AccountRangeBoxes::add(Fields& fields, const QString& caption, Limit& limit,
                            const QString& title) {
    limit.number->valid = [this, &limit](LeftBy) { return accepts(limit); };
    limit.name->setReadOnly(true);
    limit.name->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    limit.lookup->serve(*limit.number);
    connect(limit.lookup, &QPushButton::clicked, this,
            [this, &limit, title] { pick(limit, title); });
    fields.add(caption, {limit.number, limit.lookup, limit.name});
}

void AccountRangeBoxes::begin(Limit& limit, const tables::Record& account) {
    limit.number->setText(limit.prior = limit.ofChart = account.text(COA.field("ACNO")));
    limit.name->setText(account.text(COA.field("ACNA")));
}

bool AccountRangeBoxes::accepts(Limit& limit) {
    const QString typed = limit.number->text();
    const auto show = [&](const QString& number) {
        auto account = core::firstAccountFrom(COA, number.trimmed());
        if (!account) account = core::firstAccountFrom(COA, number);
        if (!account) return false;
        limit.name->setText(account->text(COA.field("ACNA")));
        current_ = account->text(COA.field("ACNO"));
        return true;
    };
    // The number that stood there before is taken even if the chart no longer has it: a refusal puts back just
    // that one.
    if (show(typed) || typed == limit.prior) {
        limit.prior = typed;
        return true;
    }
    core::asking().tell(
        "ACCOUNT NUMBER NOT FOUND!",
        "The account number " + typed.trimmed() + " was NOT found in the chart of accounts!",
        core::Icon::Stop);
    limit.number->setText(limit.prior);
    show(limit.prior);
    return false;
}

void AccountRangeBoxes::pick(Limit& limit, const QString& title) {
    LOOKUP lookup(title, COA, numberAndName());
    lookup.startWith(current_);
    lookup.run();
    if (lookup.lcNewValue1.isEmpty()) return;
    limit.number->setText(lookup.lcNewValue1);
    limit.name->setText(lookup.lcNewValue2);
    nextByTab(limit.number)->setFocus();
}

}  // namespace lookups
