#include "transactions/journal_grid.h"

#include <QHeaderView>

#include "classes/lists/column_totals.h"
#include "classes/look.h"
#include "core/accounts.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "lookups/accounts.h"

namespace transactions {

using namespace classes;
using core::EntryLine;
using tables::Money;
using Side = JournalLines::Side;

namespace {

enum Column { Number, Name, Debit, Credit };

}  // namespace

JournalGrid::JournalGrid(const tables::Table& COA, Screen screen)
    : a_container("cntEntries"),
      lines_(COA, screen.fixedLines),
      grdEntries(new a_entrygrid("grdEntries", lines_.JE_CURSOR,
                                 {{"ACNO", "Account Number"},
                                  {"ACNA", "Account Name"},
                                  {"DEBIT", "Debit"},
                                  {"CREDIT", "Credit"}})),
      cmdLookup(new a_commandbutton("cmdLookup", "Loo&kup")),
      lblAcctBalance(screen.balancesWith ? new a_label_right_justified("Account Balance")
                                         : nullptr),
      COA(COA),
      screen_(std::move(screen)),
      txtACNO(new a_textbox("txtACNO")) {
    enterAccounts();
    enterAmounts(Side::Debit, "DEBIT", "txtDebit");
    enterAmounts(Side::Credit, "CREDIT", "txtCredit");
    connect(grdEntries, &a_grid::rowChanged, this, &JournalGrid::show_acct_balance);
    grdEntries->lineWanted = [this] {
        if (const auto free = lines_.lineWanted()) grdEntries->go(int(*free));
    };

    cmdLookup->setToolTip("Lookup Account Number");
    cmdLookup->setFocusPolicy(Qt::NoFocus);
    connect(cmdLookup, &QPushButton::clicked, this, &JournalGrid::lookUp);
    placeControls();
    setReadOnly(true);
}

void JournalGrid::placeControls() {
    auto* totals = new ColumnTotals(*grdEntries, "Totals");
    txtDebits = totals->add(Debit, "txtDebits");
    txtCredits = totals->add(Credit, "txtCredits");
    auto* belowColumns = new QHBoxLayout;
    belowColumns->addWidget(cmdLookup);
    belowColumns->addWidget(
        new a_label("Entries without a debit or credit will NOT be saved.", "lblNotSaved"));
    belowColumns->addWidget(totals, 1);

    auto* parts = new QVBoxLayout(this);
    parts->setContentsMargins(0, 0, 0, 0);
    parts->setSpacing(look::LineGap);
    grdEntries->rowsInSight = 8;
    parts->addWidget(grdEntries, 1);
    parts->addLayout(belowColumns);
    if (!screen_.balancesWith) return parts->addSpacing(look::SmallGap);
    placeBalances();
    parts->addLayout(balances_);
}

void JournalGrid::placeBalances() {
    balances_ = new QHBoxLayout;
    balances_->setSpacing(look::Gap);
    balances_->addWidget(lblAcctBalance);
    const core::SelectedClient& client = core::selectedClient();
    for (int book = 1; book <= txtAcctBalance.count; ++book) {
        const QByteArray name = "txtAcctBalance" + QByteArray::number(book);
        auto* box = txtAcctBalance[book] = new a_numberbox(name.constData(), a_numberbox::Total);
        box->setReadOnly(true);
        auto* code = new a_label(client.gcBT[book]);
        balances_->addWidget(box);
        balances_->addWidget(code);
        balances_->addSpacing(look::Gap);
        if (book > client.gnNO_BOOKS) box->hide(), code->hide();
    }
    balances_->addStretch();
}

// --- What the screen asks for

void JournalGrid::load(const std::vector<EntryLine>& lines) {
    lines_.load(lines);
    showTotals();
    grdEntries->scrollToTop();
    show_acct_balance();
}

void JournalGrid::setReadOnly(bool readOnly) {
    grdEntries->setReadOnly(readOnly);
    cmdLookup->setEnabled(false);
    if (!readOnly && lines_.JE_CURSOR.isEmpty()) update_totals();
}

void JournalGrid::update_totals() {
    lines_.keepEmptyLine();
    showTotals();
}

void JournalGrid::showTotals() {
    txtDebits->setMoney(lines_.total(Side::Debit));
    txtCredits->setMoney(lines_.total(Side::Credit));
    grdEntries->refresh();
}

void JournalGrid::showBalances(const EntryLine& line) {
    if (!screen_.balancesWith) return;
    Balances balances;
    if (!line.ACNO.isEmpty()) tryTo([&] { balances = screen_.balancesWith(line); });
    for (int book = 1; book <= balances.count; ++book)
        txtAcctBalance[book]->setMoney(balances[book]);
}

void JournalGrid::goToUnknownAccount() {
    const std::vector<EntryLine> all = lines();
    const auto unknown = std::ranges::find_if(all, [this](const EntryLine& line) {
        return line.ACNO.isEmpty() ? !line.AMT.isZero() : !lines_.nameOf(line.ACNO);
    });
    grdEntries->go(int(unknown - all.begin()), "ACNO");
}

void JournalGrid::goToAmount() {
    const EntryLine line = lines_.currentLine();
    const char* const amount = line.AMT < Money() ? "CREDIT" : "DEBIT";
    grdEntries->go(grdEntries->currentRow(), line.ACNO.isEmpty() ? "ACNO" : amount);
}

// --- The account

void JournalGrid::enterAccounts() {
    txtACNO->setAccountNumbers();
    txtACNO->staysUnread = true;
    a_entrygrid::Cell& cell = grdEntries->enter("ACNO", txtACNO);
    cell.entered = [this] {
        cmdLookup->setEnabled(true);
        show_acct_balance();
    };
    cell.valid = [this](LeftBy by) { return isAccount(by); };
    cell.left = [this](LeftBy) { show_acct_balance(); };
}

// Whoever leaves with the mouse or an arrow is not asked; the name tells him, and so does the save.
bool JournalGrid::isAccount(LeftBy by) {
    if (txtACNO->isEmpty()) txtACNO->setText({});
    lookups::takeNumberOfChart(*txtACNO, COA);
    const bool isMissing =
        !txtACNO->isEmpty() && isConfirmed(by) && !lines_.nameOf(txtACNO->text());
    const bool isTaken = !isMissing || addMissingAccount();
    lines_.current().set("ACNA", lines_.shownName(txtACNO->text()));
    return isTaken;
}

bool JournalGrid::addMissingAccount() {
    const bool isWanted = core::asking().agree(
        "ACCOUNT NOT FOUND!  ADD?",
        "The account number you entered ( " + txtACNO->text().trimmed() +
            " ) was NOT found in the Chart of Accounts file.\n\nDO YOU WISH TO ADD THIS ACCOUNT "
            "NUMBER?");
    const auto added = isWanted ? lookups::addAccount() : std::nullopt;
    txtACNO->setText(added ? added->first : QString());
    hasAddedAccount_ |= added.has_value();
    return added.has_value();
}

void JournalGrid::lookUp() {
    tryTo([this] {
        const QString ACNO = lines_.currentLine().ACNO;
        const tables::RecordNumber known = COA.recordCount();
        const auto picked = lookups::pickAccount(COA, ACNO);
        const auto account = picked ? core::findAccount(COA, picked->first) : std::nullopt;
        if (!account || core::isSameAccount(picked->first, ACNO)) return;
        hasAddedAccount_ |= account->number() > known;
        lines_.current().set("ACNO", picked->first);
        lines_.current().set("ACNA", picked->second);
        grdEntries->countAsTyped();
    });
    grdEntries->go(grdEntries->currentRow(), "ACNO");
    txtACNO->deselect();  // an amount typed at once would be taken for another account
}

// --- The amounts

// The person may have moved the columns.
bool JournalGrid::isLast(Side side) const {
    const QHeaderView& header = *grdEntries->horizontalHeader();
    const bool isCreditLast = header.visualIndex(Credit) > header.visualIndex(Debit);
    return isCreditLast == (side == Side::Credit);
}

void JournalGrid::enterAmounts(Side side, const char* column, const char* name) {
    auto* box = new a_numberbox(name, "9,999,999,999.99");
    a_entrygrid::Cell& cell = grdEntries->enter(column, box);
    cell.entered = [this, side, box] {
        cmdLookup->setEnabled(false);
        EntryLine line = lines_.currentLine();
        if (const Money offer = lines_.offer(side); !offer.isZero()) {
            box->setMoney(offer);
            lines_.current().set("OFFERED", true);
            line.AMT = side == Side::Debit ? offer : -offer;
        }
        showBalances(line);
    };
    cell.left = [this, side, box](LeftBy by) {
        if (box->isTypedIn()) lines_.current().set("OFFERED", false);
        // An amount that is only offered leads on to the other side: what is typed there takes its place.
        const bool hasAmount = !box->money().isZero();
        const bool endsLine = isLast(side) ? hasAmount || !lines_.currentLine().AMT.isZero()
                                           : hasAmount && !lines_.current().flag("OFFERED");
        lines_.entered(side);
        update_totals();
        const auto next = endsLine && isConfirmed(by) ? lines_.nextLine() : std::nullopt;
        if (next)
            grdEntries->go(int(*next));
        else
            show_acct_balance();
    };
}

}  // namespace transactions
