// Fills the empty chart of a client file that the wizard has just made with the default chart of
// accounts. Without the sample chart it says so, and doesn't open.
#pragma once

#include "classes/a_form.h"
#include "clientfiles/new_client/default_chart.h"

namespace clientfiles {

class StartNumbers;

class FILE_NEW_DEFAULT_COA : public classes::a_form {
    Q_OBJECT

   public:
    FILE_NEW_DEFAULT_COA(const QString& lcFileSelected, const QString& lcEntity, int lnACLen);

   private:
    bool readSample();
    void addControls();
    bool takePartners();
    bool takeNumbers();
    void ok();
    void giveUp() override;

    const QString stem_;
    ChartChoices choices_;
    std::optional<DefaultChart> chart_;
    StartNumbers* starts_ = nullptr;
    classes::a_numberbox* txtPartners = nullptr;  // of a partnership
};

}  // namespace clientfiles
