// The wizard that takes the selected client back to what he was before one of his years was closed. The
// client file is replaced as a whole or not at all, and then selected again.
#pragma once

#include "classes/wizard.h"
#include "core/client/client_files.h"
#include "housekeeping/new_year/unreset_archives.h"

namespace housekeeping {

void unresetToPriorYear();

class HOUSEKEEPING_UNRESET_PRIOR_YR : public classes::WizardStep {
   public:
    explicit HOUSEKEEPING_UNRESET_PRIOR_YR(classes::Wizard& wizard);

    bool isUnreset = false;

   private:
    void next() override;
    void unreset_yr(const UnresetArchive& archive, const core::AskedClientFile& replaced);

    const QString stem_;
    const QDate meant_;  // the year that the person leaves
    const std::vector<UnresetArchive> archives_;
    classes::a_combobox* const cboYear;
};

}  // namespace housekeeping
