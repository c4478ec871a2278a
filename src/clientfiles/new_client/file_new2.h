// Step 2 of the New Client wizard: the books.
#pragma once

#include "classes/wizard.h"
#include "clientfiles/new_client/new_client.h"

namespace clientfiles {

class FILE_NEW2 : public classes::WizardStep {
    Q_OBJECT

   public:
    FILE_NEW2(classes::Wizard& wizard, NewClient& client);

   protected:
    void shown() override { spnNO_BOOKS->setFocus(); }
    bool verify() override;

   private:
    classes::a_spinner* spnNO_BOOKS;
    QList<classes::a_textbox*> descriptions_;
};

}  // namespace clientfiles
