// What the small dialogs have in common in which an account is added or corrected in the middle of
// other work: its number, name and type, two buttons, and the checks.
#pragma once

#include <optional>

#include "classes/entry_dialog.h"
#include "core/accounts.h"

namespace lookups {

class AccountDialog : public classes::EntryDialog {
    Q_OBJECT

   protected:
    // Its first button has that name and caption, and runs confirm(). The first type is chosen.
    AccountDialog(const char* name, const QString& caption, const char* button,
                  const QString& buttonCaption);

    virtual void confirm() = 0;

    bool isFilledIn();  // number and name; has said what is wrong with them
    std::optional<core::AccountType> type() const;  // the chosen one
    // Asks whether a number that is taken is to be typed again; the dialog closes if not.
    void offerToReenter(const QString& title, const QString& question);

    const tables::Table COA;
    classes::a_textbox* const txtACNO;
    classes::a_textbox* const txtACName;
    classes::a_combobox* const cboACType;

   private:
    const std::vector<core::AccountType> types_;
};

}  // namespace lookups
