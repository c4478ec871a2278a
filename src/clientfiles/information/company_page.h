// The first page of Client Information: the company, its account numbers and departments, and whether
// the file is checked out.
#pragma once

#include "clientfiles/account_format.h"
#include "clientfiles/information/profile_edit.h"

namespace clientfiles {

// The controls belong to the page.
class CompanyPage {
   public:
    CompanyPage(QWidget* page, ProfileEdit& profile, bool llOK2ChangeACLen);

    classes::a_cntdatepicker& yearEnd() const { return *cntYr_End; }
    core::Mask accountMask() const;
    QWidget& accountFormat() const { return *format_.txtACPic; }
    bool lacksDepartmentLength() const;
    bool isCheckedOut() const { return chkReadOnly->isChecked(); }
    QString checkoutNotes() const { return edtRO_Notes->toPlainText().trimmed(); }

   private:
    void addDepartments(classes::Fields& fields, ProfileEdit& profile);
    void addCheckout(classes::Fields& fields, ProfileEdit& profile);
    void switchDepartments();
    void fitDepartments();

    classes::a_cntdatepicker* cntYr_End;
    AccountFormat format_;
    classes::a_checkbox *chkDept, *chkReadOnly;
    classes::a_spinner *spnDeptLen, *spnDeptStart;
    classes::a_editbox* edtRO_Notes;
};

}  // namespace clientfiles
