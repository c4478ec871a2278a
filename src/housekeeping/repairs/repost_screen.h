// Posts the selected client's journal entries or cash transactions anew, and reports those that could
// not be posted. One screen with two sets of texts.
#pragma once

#include "classes/a_form.h"
#include "core/ledger/repost.h"

namespace housekeeping {

class RepostScreen : public classes::a_form {
   protected:
    struct Texts;
    explicit RepostScreen(const Texts& texts);

   private:
    void ok();
    void showStep(core::RepostStep step);
    void report(const std::vector<core::NotPosted>& refused);

    const Texts& texts_;
    classes::a_label* const lblStatus;
};

struct HOUSEKEEPING_REPOST_JOURNAL_ENTRIES : RepostScreen {
    HOUSEKEEPING_REPOST_JOURNAL_ENTRIES();

   private:
    static const Texts& texts();
};

struct HOUSEKEEPING_REPOST_CASH_TRANSACTIONS : RepostScreen {
    HOUSEKEEPING_REPOST_CASH_TRANSACTIONS();

   private:
    static const Texts& texts();
};

}  // namespace housekeeping
