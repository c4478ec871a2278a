// The accounts whose supporting document cannot be found. Each is relinked to a file that the person
// chooses, and if he likes the other missing documents of its folder with it.
#pragma once

#include "classes/a_form.h"
#include "reports/documents/document_links.h"
#include "reports/documents/path_grid.h"

namespace reports {

class HOUSEKEEPING_FIX_DOC_PATHS : public classes::a_form {
    Q_OBJECT

   public:
    HOUSEKEEPING_FIX_DOC_PATHS();  // does not open when none is missing, and says so

   private:
    void readMissing();
    void refresh();
    void locate();
    void relinkTo(const DocumentLink& selected, const QString& chosen);
    void fixInBatch();

    const tables::Table COA;
    DocumentLinks missing_;
    tables::RowList BADFILES;  // the same, as the list shows them
    PathGrid* grdBadfiles;
};

}  // namespace reports
