#include "accounts/file_account_add_edit.h"

#include "accounts/account_list.h"
#include "accounts/behind_account.h"
#include "classes/look.h"
#include "core/asking.h"

namespace accounts {

using namespace classes;
using core::asking;
using core::Icon;
using tables::Record;

FILE_ACCOUNT_ADD_EDIT::FILE_ACCOUNT_ADD_EDIT(const QString& lcDefaultAccount,
                                             tables::RecordNumber which)
    : AccountScreen({"ACNO", "Account", numberAndName}, {}),
      dowhat(tables::withoutTrailingBlanks(lcDefaultAccount).toString()),
      which_(which) {
    addPages();
    placeBeside(makeLists());

    addButtons({Add, Edit, Next, Prior, Reports, Delete, Cancel})->insertWidget(0, makeWayBack());
    addToolbar("a_toolbar_accts");
    populate_listbox();
}

// --- Controls

QLayout* FILE_ACCOUNT_ADD_EDIT::makeLists() {
    lstSortBy = new a_listbox("lstSortBy");
    lstJumpTo = new a_listbox("lstJumpTo");
    lstAccounts = makeAccountList(records);
    lstSortBy->setTexts(AccountSort::names());
    lstSortBy->setCurrentRow(0);

    auto* lists = new QGridLayout;
    lists->setVerticalSpacing(look::SmallGap);
    lists->setHorizontalSpacing(look::Gap);
    // All the orders are in sight, and the whole names of the types.
    const int height = lstSortBy->sizeHintForRow(0) * (lstSortBy->count() + 1);
    const int digit = fontMetrics().horizontalAdvance('0');
    int column = 0, whole = look::Gap;
    for (const auto& [list, text, width] :
         {std::tuple(lstSortBy, "Sor&t By", 19 * digit), {lstJumpTo, "Ju&mp To", 31 * digit}}) {
        auto* caption = new a_label(text);
        caption->setBuddy(list);
        list->turn_on_off = false;
        list->setFixedSize(width, height);
        whole += width;
        lists->addWidget(caption, 0, column);
        lists->addWidget(list, 1, column++);
    }
    lstAccounts->setFixedWidth(whole);
    lstAccounts->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Ignored);  // what height is left
    lists->setRowMinimumHeight(2, look::SmallGap);
    lists->addWidget(lstAccounts, 3, 0, 1, 2);
    lists->setRowStretch(3, 1);

    connect(&records, &RecordList::modelReset, this, &FILE_ACCOUNT_ADD_EDIT::fillJumps);
    lstSortBy->changed = [this] {
        populate_listbox();
        goTo(currentrecord());
    };
    lstJumpTo->changed = [this] { jump_to(lstJumpTo->currentRow()); };
    // The item that is marked already can be chosen as well. None: the press has led to another list.
    const auto jumpAgain = [this](const QListWidgetItem* pressed) {
        if (!pressed) return;
        const int item = lstJumpTo->currentRow();
        jumps_[std::size_t(item)].row < 0 ? lstJumpTo->setCurrentRow(item) : jump_to(item);
    };
    connect(lstJumpTo, &QListWidget::itemPressed, this,
            [=, this](const QListWidgetItem* pressed) { tryTo([&] { jumpAgain(pressed); }); });
    follow(*lstAccounts);
    return lists;
}

void FILE_ACCOUNT_ADD_EDIT::addPages() {
    addUsualPages();
    auto* third = new QVBoxLayout(pgfAccounts->addPage("S&upporting Document"));
    third->addWidget(document_ = new DocumentBox(DocumentBox::Of::Account));
    third->addStretch();
    shows("DOCPATH1", document_->txtDocFile);
    shows("DOCNOTES1", document_->edtDocNotes);
}

QWidget* FILE_ACCOUNT_ADD_EDIT::makeWayBack() {
    cmdGridView = new a_commandbutton("cmdGridView", "&Back to Visual Trial Balance");
    if (dowhat.isEmpty()) cmdGridView->hide();
    connect(cmdGridView, &QPushButton::clicked, this, [this] {
        backToGridWith = record().text(COA.field("ACNO"));
        backToRecord = currentrecord();
        release();
    });
    return cmdGridView;
}

// --- The current account

std::optional<Record> FILE_ACCOUNT_ADD_EDIT::wantedAccount() const {
    if (which_ > 0 && which_ <= COA.recordCount()) {
        Record account = COA.record(which_);
        if (!account.isDeleted() && core::isSameAccount(textOf(account, "ACNO"), dowhat))
            return account;
    }
    return core::findAccount(COA, dowhat);
}

void FILE_ACCOUNT_ADD_EDIT::shown() {
    EntryScreen::shown();
    lstAccounts->setFocus();
    if (dowhat == "ADD") return press(Add);
    const std::optional<Record> wanted = wantedAccount();
    if (wanted && goTo(wanted->number())) press(Edit);
}

void FILE_ACCOUNT_ADD_EDIT::refreshed() {
    const bool isBrowsing = de_status == Status::DEFAULT;
    for (QWidget* each :
         std::initializer_list<QWidget*>{lstSortBy, lstJumpTo, lstAccounts, cmdGridView})
        each->setEnabled(isBrowsing);
    document_->doc_controls_on_off(!isBrowsing);
    AccountScreen::refreshed();
    // After an edit the next account is looked for. After an add, Enter adds another one.
    if (std::exchange(shownAs_, de_status) == Status::EDIT && isBrowsing) lstAccounts->setFocus();
}

void FILE_ACCOUNT_ADD_EDIT::markInLists(int row) {
    lstAccounts->goToRow(row);
    lstJumpTo->setCurrentRow(sort_.jumpOf(records.order(), row, jumps_));
}

void FILE_ACCOUNT_ADD_EDIT::populate_listbox() {
    sort_ = AccountSort(lstSortBy->currentRow());
    records.sortByKey(sort_.key(COA));
}

void FILE_ACCOUNT_ADD_EDIT::fillJumps() {
    jumps_ = sort_.jumps(records.order());
    QStringList texts;
    for (const AccountSort::Jump& jump : jumps_)
        texts += jump.text;
    lstJumpTo->setTexts(texts);
}

void FILE_ACCOUNT_ADD_EDIT::jump_to(int item) {
    if (item < 0) return;
    const AccountSort::Jump chosen = jumps_[std::size_t(item)];
    if (chosen.row < 0) asking().tell("NO MATCH", "No items match your selection.", Icon::None);
    goTo(records.numberAt(std::max(chosen.row, 0)));
    if (chosen.row < 0) return lstJumpTo->setCurrentRow(0);
    // The list is another one when a colleague has deleted that account.
    if (item < lstJumpTo->count() && jumps_[std::size_t(item)].text == chosen.text)
        lstJumpTo->setCurrentRow(item);
}

}  // namespace accounts
