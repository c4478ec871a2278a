// Client Information: the selected client's profile and his closing accounts. OK and the close box write
// the profile, Cancel leaves it as it was; closing accounts are written as they are changed.
#pragma once

#include "classes/topics_form.h"
#include "clientfiles/information/allocations.h"
#include "clientfiles/information/company_page.h"

namespace clientfiles {

class FILE_CLIENT_INFORMATION : public classes::TopicsForm {
    Q_OBJECT

   public:
    explicit FILE_CLIENT_INFORMATION(bool llOK2ChangeACLen = true);

   protected:
    void Activate() override;
    void QueryUnload() override;
    void giveUp() override { release(); }
    void keyPressEvent(QKeyEvent* event) override;

   private:
    bool verify_page();
    bool verifyYearEnd();
    bool verifyFormat();
    // `agree` asks about what is there already. False: the cursor is in `control`, or it could not be read.
    bool agreesAt(QWidget& control, const std::function<bool(const QString& stem)>& agree);
    bool save();
    void print();

    // Comes first: older releases hold them alone while they show a profile, which the colleague who is waited
    // for here may yet change.
    const Allocations allocations_;
    ProfileEdit profile_;
    CompanyPage company_;
};

}  // namespace clientfiles
