// Step 1 of the New Client wizard: folder and name of the file, the company, its account numbers.
#pragma once

#include "classes/wizard.h"
#include "clientfiles/account_format.h"
#include "clientfiles/new_client/new_client.h"

namespace clientfiles {

class FILE_NEW1 : public classes::WizardStep {
    Q_OBJECT

   public:
    FILE_NEW1(classes::Wizard& wizard, NewClient& client);

    // Of both steps, so that the buttons stay below the mouse.
    static constexpr QSize Size{620, 536};

   protected:
    void shown() override;
    bool verify() override;

   private:
    QWidget* fileSection();
    QWidget* clientSection();
    void chooseFolder();
    void nameLeft();
    bool isGoodName() const;
    bool suitsDefaultChart() const;
    bool hasRoomForFormat() const;

    NewClient& client_;
    AccountFormat format_;
    classes::a_textbox *txtFolder, *txtFileName, *txtCompany, *txtFID;
};

// Asks where there is a client file of that name, and notes a Yes.
bool mayBeOverwritten(NewClient& client);

}  // namespace clientfiles
