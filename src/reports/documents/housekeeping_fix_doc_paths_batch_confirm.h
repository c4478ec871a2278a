// Shows the paths that documents are about to get, those that lead nowhere in red.
#pragma once

#include "classes/a_form.h"
#include "reports/documents/document_links.h"
#include "tables/row_list.h"

namespace reports {

class HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM : public classes::a_form {
    Q_OBJECT

   public:
    explicit HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM(const DocumentLinks& proposed);

    bool llOk2Continue = false;  // the caller is to apply them

   private:
    void apply();

    tables::RowList CONFIRMPATHS;
    bool llbadpaths = false;
};

}  // namespace reports
