// Transfer Data to Brevant: one year's totals of the selected client go into the yearly row of one of
// Brevant's clients, in five steps.
#pragma once

#include "classes/wizard.h"
#include "exchange/brevant/brevant_data.h"

namespace exchange {

void transfer_to_bv(int lnFormNo = 1);  // which may be 1 to 3

// What the steps have chosen and found so far.
struct BrevantTransfer {
    BrevantTransfer();

    int groupSet = 1;  // to begin with the last one that is named after Brevant
    int lnBookNo = 1;
    int lnYear = 1;  // 1 is this year, n + 1 the prior year n
    QString lcBVData;

    std::optional<BrevantData> data;
    std::optional<BrevantData::Client> client;
    QString lcBVYear;

    tables::Record row;
    BrevantAmounts amounts;
};

class TRANSFER_TO_BV_1 : public classes::WizardStep {
    Q_OBJECT
   public:
    explicit TRANSFER_TO_BV_1(classes::Wizard& wizard);

   protected:
    void shown() override { cmdNext->setFocus(); }
};

class TRANSFER_TO_BV_2 : public classes::WizardStep {
    Q_OBJECT
   public:
    TRANSFER_TO_BV_2(classes::Wizard& wizard, BrevantTransfer& transfer);
};

class TRANSFER_TO_BV_3 : public classes::WizardStep {
    Q_OBJECT
   public:
    TRANSFER_TO_BV_3(classes::Wizard& wizard, BrevantTransfer& transfer);
};

class TRANSFER_TO_BV_4 : public classes::WizardStep {
    Q_OBJECT
   public:
    TRANSFER_TO_BV_4(classes::Wizard& wizard, BrevantTransfer& transfer);
};

class TRANSFER_TO_BV_5 : public classes::WizardStep {
    Q_OBJECT
   public:
    TRANSFER_TO_BV_5(classes::Wizard& wizard, BrevantTransfer& transfer);

   protected:
    void next() override;

   private:
    QWidget* pageOf(BrevantFigure::Page page) const;
    void TRANSFER_DATA();

    BrevantTransfer& transfer_;
};

}  // namespace exchange
