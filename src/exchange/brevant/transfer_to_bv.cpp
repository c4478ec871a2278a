#include "exchange/brevant/transfer_to_bv.h"

#include "classes/controls/a_pathbox.h"
#include "classes/controls/group_list.h"
#include "classes/controls/labels.h"
#include "classes/controls/paragraph.h"
#include "classes/controls/short_hand.h"
#include "classes/look.h"
#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/documents.h"
#include "core/trouble.h"
#include "exchange/wizards.h"

namespace exchange {

using namespace classes;
using core::asking;
using core::Icon;

namespace {

constexpr char BrevantCaption[] = "Transfer Data to Brevant";
constexpr QSize BrevantStepSize(680, 525);
constexpr int ReviewStep = 5;

WizardStep::Look brevantStep(const char* name, const QString& heading, const QString& description) {
    return {name, BrevantCaption, heading, description};
}

// Anew on every arrival: the folder may be another one, and Brevant may have new clients.
bool opensData(BrevantTransfer& transfer) {
    transfer.row = {};
    if (!transfer.data.emplace(transfer.lcBVData).clients().empty()) return true;
    asking().tell("NO BREVANT CLIENTS FOUND",
                  "The Brevant data folder you selected has no clients set up.  Make sure you have "
                  "selected the correct data folder, or cancel this wizard and setup your clients "
                  "in Brevant.",
                  Icon::Stop);
    return false;
}

bool isReadyForReview(BrevantTransfer& transfer) {
    const std::optional<tables::Record> row =
        transfer.data->yearlyRow(*transfer.client, transfer.lcBVYear);
    if (!row) {
        asking().tell("NO YEARLY DATA IN BREVANT",
                      "Brevant has no yearly row for " +
                          (transfer.client->CLIENT + " " + transfer.lcBVYear).trimmed() +
                          ".  Set up the year in Brevant, or select another client or year.",
                      Icon::Stop);
        return false;
    }
    const int yearsBack = transfer.lnYear - 1;
    const QString lczrvyear = QString::number(core::selectedClient().gdYr_End.year() - yearsBack);
    if (lczrvyear != transfer.lcBVYear &&
        asking().show(
            {"YEAR END CONFLICT",
             "The year ends you selected do not match.  You chose " + lczrvyear +
                 " for Zorvane and " + transfer.lcBVYear +
                 " for Brevant.  Are you sure you want to continue and transfer the data?",
             Icon::Stop, core::Buttons::YesNo, core::Button::No}) != core::Button::Yes)
        return false;
    transfer.row = *row;
    transfer.amounts =
        summedForBrevant(transfer.groupSet, core::balanceField(transfer.lnBookNo, yearsBack));
    return true;
}

Wizard::Step stepOfTransfer(int step, Wizard& wizard, BrevantTransfer& transfer) {
    if (step == 1) return std::make_unique<TRANSFER_TO_BV_1>(wizard);
    if (step == 2) return std::make_unique<TRANSFER_TO_BV_2>(wizard, transfer);
    if (step == 3) return std::make_unique<TRANSFER_TO_BV_3>(wizard, transfer);
    try {
        if (step == 4 && opensData(transfer))
            return std::make_unique<TRANSFER_TO_BV_4>(wizard, transfer);
        if (step == ReviewStep && isReadyForReview(transfer))
            return std::make_unique<TRANSFER_TO_BV_5>(wizard, transfer);
    } catch (const tables::TableError& error) {
        core::tellTrouble(error);
    }
    wizard.lnFormNo = step - 1;
    return nullptr;
}

// Empty when he cancels, or chooses another kind of folder.
QString chosenDataFolder() {
    const QString folder = asking().chooseFolder(
        {"SELECT DATA FOLDER", "Select Brevant Data Folder", core::folderToBeginIn("C:\\")});
    if (folder.isEmpty() || BrevantData::isDataFolder(folder)) return folder;
    asking().tell(
        "NOT A BREVANT DATA FOLDER",
        "The folder you selected does not contain the necessary Brevant files.  Please "
        "select your Brevant data folder (check the configuration wizard in the File menu "
        "of Brevant if you are not sure where it is).",
        Icon::Stop);
    return {};
}

}  // namespace

BrevantTransfer::BrevantTransfer() {
    const auto& prompts = core::selectedClient().gcGPrompt;
    for (int set = 1; set <= prompts.count; ++set)
        if (prompts[set].startsWith("Brevant")) groupSet = set;
}

void transfer_to_bv(int lnFormNo) {
    BrevantTransfer transfer;
    Wizard wizard(ReviewStep);
    wizard.lnFormNo = lnFormNo;
    wizard.run([&](int step) { return stepOfTransfer(step, wizard, transfer); });
}

TRANSFER_TO_BV_1::TRANSFER_TO_BV_1(Wizard& wizard)
    : WizardStep(
          wizard,
          brevantStep("TRANSFER_TO_BV_1", BrevantCaption,
                      "The following steps should be completed before you continue this wizard.")) {
    setMinimumSize(BrevantStepSize);
    fields->addWide(makeParagraph(
        "1.  " + core::selectedClient().gcCompany.trimmed() + " should be setup in Brevant.", 88));
    fields->addWide(
        makeParagraph("2.  Group Codes for allocating the data should be set in Zorvane.  Click "
                      "'Group Code Setup?' for instructions.",
                      88));
    fields->addWide(
        besideEachOther({new a_label({}), makeButton("cmdGroupSetup", "&Group Code Setup?", [] {
                             showShippedPage("ZRV_TRANSFER_BV.HTML");
                         })}));
    fields->addWide(makeParagraph(
        "If you have completed the above steps, click next to begin the transferring process.",
        88));
}

TRANSFER_TO_BV_2::TRANSFER_TO_BV_2(Wizard& wizard, BrevantTransfer& transfer)
    : WizardStep(wizard, brevantStep("TRANSFER_TO_BV_2", "Select Group Code",
                                     "Select the group code that the transfer will be based on.")) {
    setMinimumSize(BrevantStepSize);
    auto* cboYear = new a_period("cboYear");
    cboYear->setItemText(0, cboYear->itemText(0) + " (Current Year)");
    fields->add("&Group Code", holds(new GroupList, transfer.groupSet));
    fields->add("B&ook", holds(new a_books("cboBook"), transfer.lnBookNo));
    fields->add("&Year", holds(cboYear, transfer.lnYear));
}

TRANSFER_TO_BV_3::TRANSFER_TO_BV_3(Wizard& wizard, BrevantTransfer& transfer)
    : WizardStep(wizard, brevantStep("TRANSFER_TO_BV_3", BrevantCaption,
                                     "Select the folder where your Brevant data is stored.")) {
    setMinimumSize(BrevantStepSize);
    auto* txtBVData = new a_pathbox("txtBVData", transfer.lcBVData);
    auto* cmdBVData = makeButton<a_dots_button>("cmdBVData", "...", [this, txtBVData, &transfer] {
        txtBVData->setText(transfer.lcBVData = chosenDataFolder());
        cmdNext->setEnabled(!transfer.lcBVData.isEmpty());
        if (cmdNext->isEnabled()) cmdNext->setFocus();
    });
    cmdNext->setEnabled(!transfer.lcBVData.isEmpty());
    fields->addWide(besideEachOther({txtBVData, cmdBVData}));
    fields->addWide(
        makeHint("(The data folder location is set in the configuraton wizard in the File menu of "
                 "Brevant)"));
}

TRANSFER_TO_BV_4::TRANSFER_TO_BV_4(Wizard& wizard, BrevantTransfer& transfer)
    : WizardStep(wizard,
                 brevantStep("TRANSFER_TO_BV_4", BrevantCaption, "Select a Brevant client")) {
    setMinimumSize(BrevantStepSize);
    const BrevantData& data = *transfer.data;
    auto* cboClient = new a_combobox("cboClient");
    auto* cboYear = new a_combobox("cboYear");
    cboYear->setMinimumWidth(fontMetrics().horizontalAdvance("0000000000"));
    for (const BrevantData::Client& client : data.clients())
        cboClient->add(client.CLIENT);

    const auto showYears = [=, &data, &transfer](QString wanted) {
        transfer.client = data.clients()[std::size_t(cboClient->currentIndex())];
        cboYear->clear();
        cboYear->addItems(data.years(*transfer.client));
        cboYear->setCurrentIndex(std::max(0, cboYear->findText(wanted)));
        transfer.lcBVYear = cboYear->currentText();
    };
    const auto key = transfer.client ? std::optional(transfer.client->PK_CLIENT) : std::nullopt;
    cboClient->setCurrentIndex(data.placeOf(key, core::selectedClient().gcCompany));
    showYears(transfer.lcBVYear);
    connect(cboClient, &QComboBox::currentIndexChanged, this,
            [=, this] { tryTo([&] { showYears({}); }); });
    connect(cboYear, &QComboBox::currentTextChanged, this,
            [&transfer](const QString& year) { transfer.lcBVYear = year; });

    fields->add("C&lient", cboClient);
    fields->add("&Year", cboYear);
}

TRANSFER_TO_BV_5::TRANSFER_TO_BV_5(Wizard& wizard, BrevantTransfer& transfer)
    : WizardStep(wizard, brevantStep("TRANSFER_TO_BV_5", "Data to be Transferred",
                                     "The new data will be transferred to " +
                                         transfer.client->CLIENT.trimmed() +
                                         ", and the existing data will be overwritten.")),
      transfer_(transfer) {
    setMinimumSize(BrevantStepSize);
    cmdNext->setText("&Finish");
    auto* pages = new a_pageframe("pgfData");
    for (const char* title :
         {"Balance Sheet", "Income Statement", "User Defined #01 - #10", "User Defined #11 - #20"})
        pages->addTab(pageOf(BrevantFigure::Page(pages->count())), title);
    fields->addWide(pages);
}

QWidget* TRANSFER_TO_BV_5::pageOf(BrevantFigure::Page page) const {
    const auto shown = [](const QByteArray& name, tables::Money amount) {
        auto* box = new a_numberbox(name, a_numberbox::Total);
        box->setMoney(amount);
        box->setReadOnly(true);
        box->setFocusPolicy(Qt::NoFocus);
        return box;
    };
    std::vector<std::vector<QWidget*>> rows;
    for (const BrevantFigure& figure : brevantFigures())
        if (figure.page == page)
            rows.push_back(
                {new a_label(figure.label),
                 shown("txtNew" + figure.field, transfer_.amounts.at(figure.field)),
                 shown("txtOld" + figure.field, storedFigure(transfer_.row, figure.field))});
    QWidget* columns = inColumns({"", "New Data", "Existing Data"}, rows);
    auto* grid = static_cast<QGridLayout*>(columns->layout());
    grid->setContentsMargins(look::Gap, look::SmallGap, look::Gap, look::SmallGap);
    grid->setVerticalSpacing(2);  // ten rows have to fit
    grid->setColumnStretch(0, 1);
    grid->setRowStretch(grid->rowCount(), 1);
    return columns;
}

void TRANSFER_TO_BV_5::next() {
    if (holdsData(transfer_.row) &&
        !asking().agree("OVERWRITE DATA?",
                        "Existing data was found for " + transfer_.client->CLIENT.trimmed() +
                            ".\n\nAre you sure you want to OVERWRITE the existing data?"))
        return moveTo(ReviewStep);
    tryTo([this] { TRANSFER_DATA(); });
}

void TRANSFER_TO_BV_5::TRANSFER_DATA() {
    if (transfer_.data->write(transfer_.row, transfer_.amounts) != tables::Written::Done) {
        asking().tell("DATA WAS CHANGED IN BREVANT",
                      "The existing data has been changed in Brevant meanwhile.  Nothing was "
                      "transferred; please review the data again.",
                      Icon::Stop);
        return moveTo(ReviewStep);
    }
    asking().tell("DATA TRANSFERRED", "The data was successfully transferred to Brevant.",
                  Icon::Information);
    moveTo(0);
}

}  // namespace exchange
