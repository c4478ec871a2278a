#include "classification/quick_entry/one_balance_screen.h"

#include "accounts/listed_accounts.h"
#include "classes/controls/labels.h"
#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"

namespace classification {

using namespace classes;
using tables::Money;

OneBalanceScreen::OneBalanceScreen(const char* name)
    : OneAccountScreen(name, "Quick Entry - Beginning / Prior Year Balances"),
      balances(COA, core::selectedClient().gnNO_BOOKS),
      cboYear(new a_period("cboYear")),
      txtBSNI(makeShownAmount("txtBSNI")),
      txtISNI(makeShownAmount("txtISNI")),
      txtTB(makeShownAmount("txtTB")) {
    addPicker("&Year", cboYear, [this] { recount(), reload(); });
}

// --- Controls

a_numberbox* OneBalanceScreen::makeShownAmount(const char* name) {
    auto* box = new a_numberbox(name);
    box->setReadOnly(true);
    return box;
}

QWidget* OneBalanceScreen::makeNetIncome(const QString& title) {
    auto* frame = new QGroupBox(title);
    auto* sums = new Fields(frame);
    sums->add("Balance Sheet", txtBSNI);
    sums->add("Income Statement", txtISNI);
    sums->add("Difference", {txtTB, makeHint("( Should be 0.00 if in balance. )")});
    return frame;
}

QLabel* OneBalanceScreen::addLine(const QString& longestCaption,
                                  std::initializer_list<QWidget*> boxes) {
    fields->add(longestCaption, boxes);
    const QList<QLabel*> captions = findChildren<QLabel*>();
    QLabel* caption = *std::ranges::find(captions, *boxes.begin(), &QLabel::buddy);
    caption->setBuddy(nullptr);  // a prompt of the client's has no access key
    caption->setObjectName("lbl" + (*boxes.begin())->objectName().mid(3));
    caption->setMinimumWidth(caption->sizeHint().width() * 11 / 10);
    return caption;
}

// --- Balances

const tables::Field& OneBalanceScreen::column(int year) const {
    return COA.field(core::balanceField(book(), year, "BB"));
}

Money OneBalanceScreen::balance(int year) const {
    return hasAccount() ? account().money(column(year)) : Money();
}

void OneBalanceScreen::recount() {
    const core::ProgressNote note(" CALCULATING NET INCOME ... ");
    income_ = core::netIncome(COA, column(year()));
    showNetIncome();
}

void OneBalanceScreen::showNetIncome() {
    txtBSNI->setMoney(income_.balanceSheet);
    txtISNI->setMoney(income_.incomeStatement);
    txtTB->setMoney(income_.balanceSheet - income_.incomeStatement);
}

bool OneBalanceScreen::store(Money typed) {
    const Money before = balance(year());
    if (typed == before) return true;
    const auto listed = accounts::ListedAccount::of(account());
    tables::Written written = tables::Written::DeletedMeanwhile;
    if (!tryTo([&] {
            if (listed.in(COA))
                written = balances.enter(column(year()), {{listed.RECNO, before, typed}});
        }))
        return false;

    const bool isStored = written == tables::Written::Done && listed.in(COA);
    if (isStored) {
        if (year() > 0) tryTo([&] { balances.correct(listed.RECNO); });
        income_.add(account().integer(COA.field("ACTNO")), typed - before);
        showNetIncome();
    } else {
        if (written == tables::Written::ChangedMeanwhile)
            core::asking().tell(
                "UNABLE TO SAVE!",
                "Another user has changed this balance since it was displayed.\n\nThe "
                "other user's balance will now be shown.");
        else
            accounts::tellAccountIsGone();
        recount();
    }
    reload();
    return isStored;
}

void OneBalanceScreen::goOnAfterStoring() {
    if (!goOn()) core::asking().notice(" LAST ACCOUNT IN FILE RECEACHED ");
}

}  // namespace classification
