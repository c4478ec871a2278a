// Deletes the archive copies of a client that are older than a date.
#pragma once

#include "classes/a_form.h"
#include "housekeeping/archives/archive_copies.h"

namespace housekeeping {

class FILE_ARCLIST_MAINTENANCE : public classes::a_form {
   public:
    explicit FILE_ARCLIST_MAINTENANCE(ArchiveCopies& copies);

   private:
    void erase();

    ArchiveCopies& copies_;
    classes::a_cntdatepicker* const cntDate;
};

void tellNotErased(const ArchiveCopies::Erased& erased);  // nothing when all of them were

}  // namespace housekeeping
