#include "exchange/import/import_target.h"

#include "accounts/behind_account.h"
#include "core/account_rows.h"
#include "core/amount_text.h"
#include "core/book_fields.h"
#include "core/client/client_files.h"
#include "core/client/follow_profile.h"
#include "exchange/chart/registered_codes.h"
#include "exchange/import/conversion.h"
#include "tables/cursor.h"

namespace exchange {

using core::Member;

namespace {

// Journals and closing accounts, too: a colleague who had them open while he waits for the chart would keep the
// import from being written, and it would keep the chart from him. The chart comes first. Whoever is at work has
// it open, and is not disturbed by the attempt.
constexpr Member HeldMembers[] = {Member::COA, Member::LUPS, Member::CTH,  Member::CTD,
                                  Member::JTH, Member::JTD,  Member::JRLS, Member::ACCLOSE};

std::vector<tables::Table> heldTablesOf(const QString& stem) {
    QStringList paths;
    for (const Member member : HeldMembers)
        paths += core::memberPath(stem, member);
    return tables::Table::openAll(paths, {.exclusive = true});
}

void goOnOnlyIf(const QString& title, const QString& question, const QString& refusal) {
    if (!core::asking().agree(title, question, core::Button::No))
        stopImport("IMPORTING ABORTED!", refusal);
}

}  // namespace

void confirmDeleteAll() {
    goOnOnlyIf(
        "DELETE ALL ACCOUNTS BEFORE IMPORTING?",
        "You have elected to delete ALL accounts prior to importing.  If you proceed, all "
        "accounts, account history, cash transactions, and journal entries will be deleted prior "
        "to importing your data.\n\nCONFIRM:  DELETE ALL ACCOUNTS BEFORE IMPORTING ACCOUNTS?",
        "Importing aborted!  Change your options and click Finish when ready.");
}

ImportTarget::ImportTarget(const QString& stem)
    : stem_(stem), held_(heldTablesOf(stem)), chart_(held(Member::COA)) {
    core::requireProfile(stem, core::GoesBy::all());  // before he is asked anything
}

const tables::Table& ImportTarget::held(Member member) const {
    return held_[std::size_t(std::ranges::find(HeldMembers, member) - HeldMembers)];
}

void ImportTarget::prepare(const ImportChoices& choices) {
    if (choices.llDeleteAll) {
        removeAccountsAndEntries();
        chart_.lnNextPK = 1;
    } else if (!choices.llPriorYr()) {
        askAboutEntries();
    }
    if (choices.llPriorYr() || choices.lnImportType == ImportType::ClientFile) {
        llOverWriteBB = {{true, true, true}};
        return;
    }
    for (int book = 1; book <= choices.llBook.count; ++book) {
        if (!choices.llBook[book]) continue;
        askAboutBeginningBalances(book);
        clearBook(book);
    }
}

void ImportTarget::removeAccountsAndEntries() {
    chart_.removeAll();
    emptied_ = {Member::CTH, Member::CTD, Member::JTH, Member::JTD};
}

void ImportTarget::askAboutEntries() {
    if (tables::Cursor(held(Member::CTH)).first()) {
        goOnOnlyIf("DELETE CASH TRANSACTIONS AND CONTINUE?",
                   "Cash transactions have been entered in this file.  In order to continue with "
                   "the import, all cash transactions will have to be DELETED!\n\nOK TO DELETE "
                   "CASH TRANSACTION AND CONTINUE WITH IMPORT?",
                   "Importing aborted because cash transactions have been entered in this file and "
                   "you do not want to delete them!");
        emptied_.insert({Member::CTH, Member::CTD});
    }
    if (tables::Cursor(held(Member::JTH)).first()) {
        goOnOnlyIf("DELETE JOURNAL ENTRIES AND CONTINUE?",
                   "Journal entries have been entered in this file.  In order to continue with the "
                   "import, all journal entries will have to be DELETED!\n\nOK TO DELETE JOURNAL "
                   "ENTRIES AND CONTINUE WITH IMPORT?",
                   "Importing aborted because journal entries have been entered in this file and "
                   "you do not want to delete them!");
        emptied_.insert({Member::JTH, Member::JTD});
    }
}

void ImportTarget::askAboutBeginningBalances(int book) {
    const tables::Field& BB = chart_.field("BB" + QByteArray::number(book));
    const auto hasNone = [&](const tables::Record* account) { return account->money(BB).isZero(); };
    if (std::ranges::all_of(chart_.accounts(), hasNone)) return;

    const core::SelectedClient& client = core::selectedClient();
    llOverWriteBB[book] = core::asking().agree(
        "OVERWRITE BEGINNING BALANCES?",
        QString("Book %1 - %2 %3\n\nSome of the accounts already have beginning balances!\n\nOK to "
                "overwrite the beginning balances with the data in your import file?\n\nIf you "
                "click NO, %4only new accounts added or accounts that do not have a beginning "
                "balance will have a beginning balance imported.")
            .arg(QString::number(book), client.gcBT[book], client.gcBTD[book].trimmed(),
                 book == 3 ? "then " : ""),
        core::Button::No);
}

void ImportTarget::clearBook(int book) {
    const core::BookFields fields(chart_.layout(), book);
    for (tables::Record* account : chart_.accounts()) {
        if (llOverWriteBB[book] && !account->money(fields.BB).isZero()) {
            overwritten_[book].push_back(account);
            account->set(fields.BB, tables::Money());
        }
        account->set(fields.TR, tables::Money());
        account->set(fields.JE, tables::Money());
        account->set(fields.EB, account->money(fields.BB));
    }
}

QStringList ImportTarget::booksWithPostings() const {
    QStringList books;
    for (int book = 1; book <= core::selectedClient().gnNO_BOOKS; ++book) {
        const core::BookFields fields(chart_.layout(), book);
        const auto hasPostings = [&](const tables::Record* account) {
            return !account->money(fields.TR).isZero() || !account->money(fields.JE).isZero();
        };
        if (std::ranges::any_of(chart_.accounts(), hasPostings)) books += QString::number(book);
    }
    return books;
}

QStringList ImportTarget::withoutBalance() const {
    QStringList accounts;
    for (int book = 1; book <= overwritten_.count; ++book) {
        const tables::Field& BB = chart_.field("BB" + QByteArray::number(book));
        for (const tables::Record* account : overwritten_[book])
            if (account->money(BB).isZero()) accounts += accounts::numberAndName(*account);
    }
    accounts.removeDuplicates();
    return accounts;
}

QStringList ImportTarget::differencesIn(const core::Numbered<bool, 3>& books, int lnYear) const {
    QStringList differences;
    for (int book = 1; book <= core::selectedClient().gnNO_BOOKS; ++book) {
        if (!books[book]) continue;
        const tables::Field& balance = chart_.field(core::balanceField(book, lnYear - 1));
        tables::Money sum;
        for (const tables::Record* account : chart_.accounts())
            if (account->isReadable(balance)) sum += account->money(balance);
        if (!sum.isZero())
            differences +=
                QString("In book %1 the %2 are larger by %3.")
                    .arg(QString::number(book), sum > tables::Money() ? "debits" : "credits",
                         core::amountText(std::max(sum, -sum)));
    }
    return differences;
}

void ImportTarget::write() {
    std::deque<tables::Record> codes;
    if (!withNewCodes_.empty()) codes = withCodesOf(withNewCodes_, held(Member::LUPS));

    std::optional<core::NewClientFile> made;
    tables::retrying([&] { made.emplace(stem_, held_); });
    held_.clear();  // a file that is still open cannot be replaced everywhere

    chart_.writeTo(made->stem());
    if (!codes.empty()) writeMember(made->stem(), Member::LUPS, codes.front().layout(), codes);
    for (const Member member : emptied_)
        core::Make_B(member, made->stem());
    made->putInPlace(core::NewClientFile::Others::Stay);
}

}  // namespace exchange
