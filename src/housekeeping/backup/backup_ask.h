// The caution that comes before an option which changes a client file for good, with the way to a backup.
#pragma once

#include "classes/a_form.h"

namespace housekeeping {

class BACKUP_ASK : public classes::a_form {
   public:
    BACKUP_ASK(const QString& lcOption, const QString& lcDescription);

    bool llOK2Continue = false;  // also after a wizard in which no backup was made

   private:
    void backUp();
    void goOn();
};

// Shows it. The wizard can also restore the selected client: what was known of him is to be read anew,
// and the answer is false when nobody is selected any more.
bool goesOnAfterCaution(const QString& option, const QString& description);

}  // namespace housekeeping
