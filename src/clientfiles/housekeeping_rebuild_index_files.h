// Builds the indexes of the selected client's tables anew. One that cannot be built, as a rule because
// somebody has its table open, stays as it was.
#pragma once

#include "classes/a_form.h"
#include "core/client/client_tables.h"

class QGridLayout;

namespace clientfiles {

class HOUSEKEEPING_REBUILD_INDEX_FILES : public classes::a_form {
   public:
    HOUSEKEEPING_REBUILD_INDEX_FILES();
    ~HOUSEKEEPING_REBUILD_INDEX_FILES() override;

   private:
    QGridLayout* tableRows();
    void ok();

    const QString stem_;
    std::vector<std::pair<core::Member, classes::a_label*>> statuses_;
    classes::a_checkbox* chkPKs = nullptr;
};

}  // namespace clientfiles
