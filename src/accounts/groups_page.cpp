#include "accounts/groups_page.h"

#include "classes/controls/group_list.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "lookups/lookups.h"

namespace accounts {

using namespace classes;
using core::asking;

namespace {

constexpr int NotesLength = 240;
enum Column { Prompt, Group, GroupLookup, Between, SubGroup, SubGroupLookup, Columns };

QString promptOf(int set) { return core::selectedClient().gcGPrompt[set].trimmed(); }

a_label* addPrompt(QGridLayout& grid, const QString& text, int row, Qt::Alignment where) {
    auto* caption = new a_label_right_justified(text);
    caption->setContentsMargins(0, where ? look::SmallGap : 0, look::SmallGap, 0);
    grid.addWidget(caption, row, Prompt, where);
    return caption;
}

// False: nothing was picked into the box.
bool pick(int set, const tables::RowList& LU_DATA, const lookups::LookupColumn& column,
          a_textbox& box) {
    lookups::Choice choice;
    if (LU_DATA.isEmpty())
        asking().tell("NO PRIOR ENTRIES TO LOOKUP!",
                      "There are no prior codes entered for this group code to lookup!");
    else
        choice = lookups::LOOKUP_ONE_FIELD(promptOf(set), LU_DATA, column, box.text());
    if (choice) box.setText(choice.lcNewValue1);
    box.setFocus();
    return bool(choice);
}

}  // namespace

GroupsPage::GroupsPage(QWidget& page, const QString& overGroups, const QString& overSubGroups,
                       const GroupCodes& codes, TryTo tryTo)
    : page(page),
      edtNotes(new a_editbox("edtNotes", NotesLength)),
      codes_(codes),
      tryTo_(std::move(tryTo)) {
    auto* grid = new QGridLayout(&page);
    grid->setHorizontalSpacing(look::SmallGap);
    grid->setVerticalSpacing(2);  // ten groups and the notes have to fit on a laptop
    grid->setContentsMargins(look::Gap, look::SmallGap, look::Gap, look::SmallGap);
    grid->setColumnMinimumWidth(Between, look::Gap);
    grid->setColumnStretch(Group, 1);
    grid->setColumnStretch(SubGroup, 1);
    edtNotes->setAccessibleName("Notes");
    for (const auto& [column, text] : {std::pair(Group, overGroups), {SubGroup, overSubGroups}}) {
        auto* heading = new a_label(text);
        heading->setFont(look::bold(heading->font()));
        grid->addWidget(heading, 0, column);
    }
    for (int set = 1; set <= GroupSets; ++set) {
        addPrompt(*grid, promptOf(set), set, {})->setObjectName("lbl" + groupOf(set));
        sets_[set] = {addCode(*grid, set, Group, groupOf(set), &GroupsPage::lookUpGroup),
                      addCode(*grid, set, SubGroup, subGroupOf(set), &GroupsPage::lookUpSubGroup)};
        const QString prompt = QString(" %1 - %2").arg(set).arg(promptOf(set));
        sets_[set].group.box->setAccessibleName("Group" + prompt);
        sets_[set].subGroup.box->setAccessibleName("Sub-Group" + prompt);
        sets_[set].group.box->valid = [this, set](LeftBy) { return leaveGroup(set), true; };
    }
}

a_commandbutton* GroupsPage::addNotes() {
    auto* grid = static_cast<QGridLayout*>(page.layout());
    auto* cmdViewGroup = new a_commandbutton("cmdViewGroup", "&Other Accounts in These Groups");
    int row = GroupSets + 1;
    grid->setRowMinimumHeight(row++, look::SmallGap);
    addPrompt(*grid, "Notes", row, Qt::AlignTop);
    grid->setRowStretch(row, 1);
    grid->addWidget(edtNotes, row++, Group, 1, Columns - Group);
    edtNotes->setMinimumHeight(edtNotes->fontMetrics().lineSpacing() * 3 + 14);
    edtNotes->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Ignored);

    auto* below = new QHBoxLayout;
    below->addWidget(new a_label(NotesHint), 0, Qt::AlignTop);
    below->addStretch();
    below->addWidget(cmdViewGroup);
    below->addSpacing(look::Gap);
    below->addWidget(new GroupCodesLink);
    grid->addLayout(below, row, Group, 1, Columns - Group);
    return cmdViewGroup;
}

GroupsPage::Code GroupsPage::addCode(QGridLayout& grid, int set, int column,
                                     const QByteArray& field, void (GroupsPage::*lookUp)(int)) {
    const Code code = {boxFor<a_textbox>(field, CodeLength),
                       new a_lookup_button(("cmdLU_" + field).constData())};
    code.box->setCapitals();
    code.lookup->serve(*code.box);
    grid.addWidget(code.box, set, column);
    grid.addWidget(code.lookup, set, column + 1);
    QObject::connect(code.lookup, &QPushButton::clicked, code.box,
                     [=, this] { tryTo_([&] { (this->*lookUp)(set); }); });
    return code;
}

void GroupsPage::show(Status status) {
    const bool isTyping = status != Status::DEFAULT;
    for (const Set& set : sets_) {
        set.group.setEnabled(isTyping);
        set.subGroup.setEnabled(isTyping && !set.group.box->isEmpty());
    }
}

void GroupsPage::leaveGroup(int set) {
    const auto& [group, subGroup] = sets_[set];
    if (group.box->isEmpty()) subGroup.box->setText({});
    subGroup.setEnabled(!group.box->isEmpty());
}

void GroupsPage::lookUpGroup(int set) {
    const auto& [group, subGroup] = sets_[set];
    if (!pick(set, codes_.codes(set), {"CODE", "Group Code", CodeLength}, *group.box)) return;
    if (!codes_.has(set, group.box->text(), subGroup.box->text())) subGroup.box->setText({});
    if (pickingOpensSubGroup) leaveGroup(set);
}

void GroupsPage::lookUpSubGroup(int set) {
    const auto& [group, subGroup] = sets_[set];
    pick(set, codes_.subCodes(set, group.box->text()), {"SCODE", "Sub-Group Code", CodeLength},
         *subGroup.box);
}

void GroupsPage::askForSubGroup(int set) {
    asking().tell(
        "SUBGROUP REQUIRED",
        QString("Group %1 - %2 requires a sub-group because other accounts with the same "
                "group code (%3) have been sub-grouped.")
            .arg(QString::number(set), promptOf(set), sets_[set].group.box->text().trimmed()));
}

}  // namespace accounts
