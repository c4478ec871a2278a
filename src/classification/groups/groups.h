// The names of the client's ten sets of group codes; each set may be filled with the codes of a ready-made
// one. No menu opens it.
#pragma once

#include "accounts/ready_made_sets.h"
#include "classes/entry_dialog.h"
#include "core/numbered.h"

namespace classification {

class GROUPS : public classes::EntryDialog {
    Q_OBJECT

   public:
    GROUPS();

   private:
    void readReadyMadeSets();
    void shown() override;
    void save();

    struct Line {
        classes::a_combobox* readyMade;
        classes::a_textbox* prompt;
    };
    const tables::Record profile_;  // as it was when the screen opened
    std::vector<accounts::ReadyMadeSet> offered_;
    std::map<int, std::vector<accounts::GroupCode>> codes_;  // by NUM, without sub-groups
    QString trouble_;                                        // why none is offered
    core::Numbered<Line, accounts::GroupSets> lines_;
};

}  // namespace classification
