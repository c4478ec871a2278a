// The caution that comes before an option which changes a client file for good, with the way to a backup.
#pragma once

#include <optional>

#include "classes/a_form.h"
#include "core/client/client_files.h"

namespace housekeeping {

class BACKUP_ASK : public classes::a_form {
   public:
    BACKUP_ASK(const QString& lcOption, const QString& lcDescription);

    bool llOK2Continue = false;   // also after a wizard in which no backup was made
    core::AskedClientFile asked;  // the selected client, as the person agrees to change him

   private:
    void backUp();
    void goOn();
};

// Shows it. The wizard can also restore the selected client: what was known of him is to be read anew.
// Answers him as the backup holds him, or as he was when the caution came, so that nothing is lost that a colleague
// saves after that; or nothing when the option ends, also because nobody is selected any more.
std::optional<core::AskedClientFile> goesOnAfterCaution(const QString& option,
                                                        const QString& description);

}  // namespace housekeeping
