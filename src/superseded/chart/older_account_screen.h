// Where both older account screens differ from the current one: they open on the account that was chosen
// last in the listing, leave the letters of a number as they are typed, and Esc means nothing to them.
#pragma once

#include "accounts/account_screen.h"

namespace superseded {

class OlderAccountScreen : public accounts::AccountScreen {
    Q_OBJECT

   protected:
    explicit OlderAccountScreen(accounts::AccountAmounts::Style amounts);

    void finish();  // when the pages have been placed
    // To the account that gnAL_LastAcct names. False: that is none of those shown here; the screen has
    // then gone to `otherwise`, or to the first one.
    bool goToLastAccount(tables::RecordNumber otherwise = 0);

    static constexpr int WholeHeading = 25;  // characters of a long description of a book

   private:
    void setDefaults(tables::Record& account) override;
    void keyPressEvent(QKeyEvent* event) override;
};

}  // namespace superseded
