// Lists the archive copies of the selected client. One can be selected for a look, or put in the place of
// the client file; old ones can be deleted.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"
#include "housekeeping/archives/archive_copies.h"

namespace housekeeping {

void file_arclist();

class FILE_ARCLIST : public classes::a_form {
   public:
    explicit FILE_ARCLIST(ArchiveCopies& copies);

   private:
    QString current() const;  // empty: none is marked
    bool hasCurrent() const;  // says so when there is none
    void select();
    bool agreesToUnarchive(const QString& original) const;
    void unarchive();
    void maintain();

    ArchiveCopies& copies_;
    classes::ShownRows* const shown_;
    classes::a_grid* const grdArchives;
};

}  // namespace housekeeping
