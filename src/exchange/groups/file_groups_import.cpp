#include "exchange/groups/file_groups_import.h"

#include "classes/controls/a_pathbox.h"
#include "classes/controls/group_list.h"
#include "classes/controls/short_hand.h"
#include "classes/look.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/trouble.h"
#include "exchange/wizards.h"
#include "printing/report_run.h"

namespace exchange {

using namespace classes;
using accounts::GroupCode;
using core::asking;

namespace {

constexpr char NoCodes[] = "There are no group codes entered for this group!";

const QString& selectedStem() { return core::selectedClient().gcFileSelected; }

std::vector<GroupSource> sourcesFor(const GroupImport& choices) {
    if (choices.lnImportType == GroupImport::ReadyMade) return readyMadeGroupSets();
    const bool isOther = choices.lnImportType == GroupImport::OtherFile;
    return groupSetsOf(isOther ? core::stemOf(choices.lcImportFile) : selectedStem());
}

void previewCodes(const QString& title, const std::vector<GroupCode>& codes, bool llShade) {
    printing::ReportRun run(printing::Output::Preview, "_Groups_Listing");
    run.setHeadings(title);
    run.values.set("llShade", llShade);
    run.REPORT_FORM("groups_listing", listedCodes(codes));
    run.finish();
}

QString counted(qsizetype codes, qsizetype subCodes) {
    return QString("There were %1 primary group codes and %2 sub-group codes ")
        .arg(codes)
        .arg(subCodes);
}

}  // namespace

void file_groups_import(GroupImport choices, int lnFormNo) {
    const WithoutStatusPanel meanwhile;
    Wizard wizard(3);
    wizard.lnFormNo = lnFormNo;
    wizard.run([&](int step) -> Wizard::Step {
        if (step == 1) return std::make_unique<FILE_GROUPS_IMPORT1>(wizard, choices);
        if (step == 2 && choices.lnImportType == GroupImport::OtherFile)
            return std::make_unique<FILE_GROUPS_IMPORT2>(wizard, choices);
        try {
            return std::make_unique<FILE_GROUPS_IMPORT3>(wizard, choices, sourcesFor(choices));
        } catch (const tables::TableError& error) {
            core::tellTrouble(error);
            wizard.lnFormNo = step - 1;
            return nullptr;
        }
    });
}

GroupImportStep::GroupImportStep(Wizard& wizard, GroupImport& choices, const char* name,
                                 const QString& heading, const QString& description)
    : WizardStep(wizard,
                 {name, "Import Group Codes Wizard", heading, description, Buttons::Previous}),
      choices_(choices),
      step_(wizard.lnFormNo) {
    setMinimumSize(680, 420);
    auto* link = new GroupCodesLink;
    link->setFocusPolicy(Qt::ClickFocus);
    auto* buttons = static_cast<QBoxLayout*>(layout()->itemAt(layout()->count() - 1)->layout());
    buttons->insertWidget(0, link);
    showStepCount();
}

void GroupImportStep::showStepCount() {
    const int steps = choices_.lnImportType == GroupImport::Delete      ? 1
                      : choices_.lnImportType == GroupImport::OtherFile ? 3
                                                                        : 2;
    findChild<QLabel*>("lblStep")->setText(QString("Step %1 of %2").arg(step_).arg(steps));
}

void GroupImportStep::viewCodes(const std::vector<GroupCode>& codes) {
    if (codes.empty()) return asking().tell("NO GROUP CODES TO VIEW!", NoCodes);
    const Hidden meanwhile(*this);
    previewCodes("GROUPS LISTING", codes, core::settings().glRShading);
}

FILE_GROUPS_IMPORT1::FILE_GROUPS_IMPORT1(Wizard& wizard, GroupImport& choices)
    : GroupImportStep(
          wizard, choices, "FILE_GROUPS_IMPORT1", "Import Options",
          "This option allows you to import PRIMARY group codes that have been enterd "
          "for another group, in another ZRV data file, or from those included with ZRV "
          "for varous tax returns.") {
    auto* groups = holds(new GroupList, choices.lnGrpDest);
    auto* cmdViewCodes = makeButton("cmdViewCodes", "&View Codes", [this, groups] {
        tryTo([&] { viewCodes(groupSetsOf(selectedStem())[std::size_t(groups->id() - 1)].codes); });
    });
    fields->addWide(section("Select the group into which to import or delete group codes",
                            {besideEachOther({groups, cmdViewCodes})}));

    auto* opgImportType =
        new a_optiongroup("opgImportType",
                          {"Import from another group in the currently selected file.",
                           "Import from a group in a different Zorvane file.",
                           "Import from a pre-defined included group.",
                           "Delete existing group codes in the selected group."},
                          "Import options");
    opgImportType->choose(choices.lnImportType);
    opgImportType->changed = [this, opgImportType] {
        choices_.lnImportType = opgImportType->chosen();
        showOption();
    };
    fields->addWide(opgImportType);
    showOption();
}

void FILE_GROUPS_IMPORT1::showOption() {
    const bool deletes = choices_.lnImportType == GroupImport::Delete;
    QFont font = cmdNext->font();
    font.setBold(deletes);
    cmdNext->setFont(font);
    cmdNext->setText(deletes ? "&Delete" : "&Next  >");
    showStepCount();
}

void FILE_GROUPS_IMPORT1::next() {
    if (choices_.lnImportType != GroupImport::Delete) return WizardStep::next();
    if (asking().agree("DELETE GROUP CODES?", "OK to proceed with deleting group codes?") &&
        tryTo([this] { delete_codes(); }))
        moveTo(0);
}

void FILE_GROUPS_IMPORT1::delete_codes() {
    const auto [codes, subCodes] =
        accounts::GroupCodes(selectedStem()).removeSet(choices_.lnGrpDest);
    if (codes + subCodes == 0) return asking().tell("NO GROUP CODES TO DELETE!", NoCodes);
    asking().tell("DELETION SUMMARY", counted(codes, subCodes) + "deleted!",
                  core::Icon::Information);
}

FILE_GROUPS_IMPORT2::FILE_GROUPS_IMPORT2(Wizard& wizard, GroupImport& choices)
    : GroupImportStep(wizard, choices, "FILE_GROUPS_IMPORT2", "File Selection",
                      "Select the ZRV which contains the group from which to import") {
    auto* txtImportFile = new a_pathbox("txtImportFile", choices.lcImportFile);
    cmdImportFile = makeButton<a_dots_button>("cmdImportFile", "...", [this, txtImportFile] {
        chooseFile();
        txtImportFile->setText(choices_.lcImportFile);
    });
    fields->addWide(besideEachOther({txtImportFile, cmdImportFile}));
}

void FILE_GROUPS_IMPORT2::chooseFile() {
    const QString file = asking().chooseFile({.title = "IMPORT FILE CONTAINING ACCOUNT DATA",
                                              .prompt = "Import File",
                                              .button = "Select",
                                              .filters = {{"ZRV files (B3 extension)", "*.B3"}},
                                              .folder = core::settings().gcDataDir});
    if (file.isEmpty()) return;
    if (core::isSameClientFile(core::stemOf(file), selectedStem()))
        return asking().tell("INVALID ZRV FILE SELECTED!",
                             "You can NOT import the groups from the file " + selectedStem() +
                                 " since you currently have that file selected!",
                             core::Icon::Stop);
    choices_.lcImportFile = file;
    cmdNext->setFocus();
}

bool FILE_GROUPS_IMPORT2::verify() {
    if (choices_.lcImportFile.isEmpty())
        asking().tell("IMPORT FILE NOT SELECTED!",
                      "You did NOT select an import file that contains your group data!");
    else if (!core::exists(choices_.lcImportFile))
        asking().tell("IMPORT FILE NO LONGER THERE!",
                      "The import file you select is no longer there!");
    else
        return true;
    cmdImportFile->setFocus();
    return false;
}

FILE_GROUPS_IMPORT3::FILE_GROUPS_IMPORT3(Wizard& wizard, GroupImport& choices,
                                         std::vector<GroupSource> sources)
    : GroupImportStep(wizard, choices, "FILE_GROUPS_IMPORT3", "Group Selection", {}),
      sources_(std::move(sources)),
      cboSource(new a_combobox("cboSource")) {
    cmdNext->setText("&Import");
    for (const GroupSource& source : sources_)
        cboSource->add(source.caption, cboSource->count() + 1);
    if (choices.lnGrpSource > cboSource->count()) choices.lnGrpSource = 1;
    auto* cmdViewCodes =
        makeButton("cmdViewCodes", "&View Codes", [this] { viewCodes(chosenCodes()); });
    fields->addWide(
        section("Group from which to Import",
                {besideEachOther({holds(cboSource, choices.lnGrpSource), cmdViewCodes})}));
}

std::vector<GroupCode> FILE_GROUPS_IMPORT3::chosenCodes() const {
    const int place = cboSource->currentIndex();
    return place < 0 ? std::vector<GroupCode>() : sources_[std::size_t(place)].codes;
}

void FILE_GROUPS_IMPORT3::next() {
    if (asking().agree("IMPORT DATA?", "OK to proceed with importing group codes?") &&
        tryTo([this] { import_groups(); }))
        moveTo(0);
}

void FILE_GROUPS_IMPORT3::import_groups() {
    const Hidden meanwhile(*this);
    const std::vector<GroupCode> NEW_GROUPS =
        accounts::GroupCodes(selectedStem()).addMissing(choices_.lnGrpDest, chosenCodes());
    const auto subCodes = std::ranges::count_if(NEW_GROUPS, &GroupCode::isSubGroup);
    asking().tell("IMPORT SUMMARY",
                  counted(std::ssize(NEW_GROUPS) - subCodes, subCodes) + "imported.");
    if (!NEW_GROUPS.empty() &&
        asking().agree("VIEW NEW GROUPS?",
                       "Do you wish to view a report showing the new groups that were added?"))
        previewCodes("IMPORT - NEW GROUPS ADDED", NEW_GROUPS, true);
}

}  // namespace exchange
