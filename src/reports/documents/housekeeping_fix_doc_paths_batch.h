// Changes the paths of many supporting documents at once: one folder for another, or next year for this.
#pragma once

#include "classes/a_form.h"
#include "classes/controls/a_pathbox.h"
#include "reports/documents/document_links.h"

namespace reports {

class HOUSEKEEPING_FIX_DOC_PATHS_BATCH : public classes::a_form {
    Q_OBJECT

   public:
    HOUSEKEEPING_FIX_DOC_PATHS_BATCH();  // does not open when no account has a document, and says so

   private:
    void readFolders();
    void chooseNewFolder();
    void openOldFolder();
    void replace();
    void incrementYears();
    void confirmAndApply(const DocumentLinks& CONFIRMPATHS);

    const tables::Table COA;
    classes::a_listbox* const lstFolders;
    classes::a_pathbox *const txtOldPath, *const txtNewPath;
    classes::a_commandbutton *cmdNewPath, *cmdReplace;
};

}  // namespace reports
