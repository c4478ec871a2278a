// The second page of the account screen: an account's group and sub-group code in each of the ten sets,
// typed or picked, and its notes.
#pragma once

#include <QGridLayout>

#include "accounts/account_page.h"
#include "accounts/group_codes.h"
#include "core/numbered.h"

namespace accounts {

class GroupsPage : public AccountPage {
   public:
    // A lookup runs through `tryTo`, so that codes which can't be read lose nothing that was typed.
    using TryTo = std::function<void(const std::function<void()>&)>;
    GroupsPage(QWidget& page, const QString& overGroups, const QString& overSubGroups,
               const GroupCodes& codes, TryTo tryTo);
    // Puts them below the codes, and answers the button that shows the other accounts in these groups.
    classes::a_commandbutton* addNotes();

    static constexpr const char* NotesHint = "( Limited to 240 characters.  )";
    QWidget& page;
    classes::a_editbox* const edtNotes;
    bool pickingOpensSubGroup = true;  // false: only leaving the group's box does

    void show(Status status);
    void askForSubGroup(int set);  // says that it is missing
    void goToSubGroup(int set) { sets_[set].subGroup.box->setFocus(); }

   private:
    struct Code {
        classes::a_textbox* box;
        classes::a_lookup_button* lookup;
        void setEnabled(bool isOn) const { box->setEnabled(isOn), lookup->setEnabled(isOn); }
    };
    struct Set {
        Code group, subGroup;
    };
    Code addCode(QGridLayout& grid, int set, int column, const QByteArray& field,
                 void (GroupsPage::*lookUp)(int));
    void leaveGroup(int set);
    void lookUpGroup(int set);
    void lookUpSubGroup(int set);

    const GroupCodes& codes_;
    const TryTo tryTo_;
    core::Numbered<Set, GroupSets> sets_;
};

}  // namespace accounts
