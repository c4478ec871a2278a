#include "exchange/export/file_accounts_export.h"

#include "classes/controls/group_list.h"
#include "classes/controls/labels.h"
#include "classes/controls/paragraph.h"
#include "classes/controls/short_hand.h"
#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/documents.h"
#include "core/replace_question.h"
#include "exchange/export/export_file.h"
#include "exchange/wizards.h"
#include "lookups/lookups.h"
#include "tables/query.h"

namespace exchange {

using namespace classes;
using core::asking;

namespace {

constexpr char ExportCaption[] = "Export Chart of Accounts Wizard";
constexpr QSize ExportStepSize(760, 480);

tables::Table chartToExport() {
    return core::openMember(core::selectedClient().gcFileSelected, core::Member::COA);
}

void pickBound(ExportChoices::Bound& bound) {
    const lookups::Choice choice = lookups::LOOKUP_TWO_FIELDS(
        "Accounts Lookup", tables::select(chartToExport(), {"ACNO, ACNA"}),
        {"ACNO", "Account Number"}, {"ACNA", "Account Name"}, bound.ACNO);
    if (choice && core::findAccount(chartToExport(), choice.lcNewValue1))
        bound = {choice.lcNewValue1, choice.lcNewValue2, true};
}

}  // namespace

void file_accounts_export(int lnFormNo) {
    const WithoutStatusPanel meanwhile;
    ExportChoices choices = ExportChoices::proposed();
    Wizard wizard(2);
    wizard.lnFormNo = lnFormNo;
    wizard.run([&](int step) -> Wizard::Step {
        if (step == 1) return std::make_unique<FILE_ACCOUNTS_EXPORT1>(wizard, choices);
        return std::make_unique<FILE_ACCOUNTS_EXPORT2>(wizard, choices);
    });
}

FILE_ACCOUNTS_EXPORT1::FILE_ACCOUNTS_EXPORT1(Wizard& wizard, ExportChoices& choices)
    : WizardStep(wizard,
                 stepLook("FILE_ACCOUNTS_EXPORT1", ExportCaption, "Export Chart of Accounts")),
      choices_(choices) {
    setMinimumSize(ExportStepSize);
    auto* opgExportType =
        new a_optiongroup("opgExportType", exportCaptions(), "  Export File Type");
    opgExportType->choose(int(choices.lnExportType));
    opgExportType->changed = [this, opgExportType] {
        choices_.lnExportType = ExportType(opgExportType->chosen());
        txtFilename->propose(ExportChoices::proposedName(choices_.lnExportType),
                             {ExportChoices::proposedName(ExportType::Xls),
                              ExportChoices::proposedName(ExportType::ProSeriesDbf)});
    };
    fields->addWide(opgExportType);

    txtExportFolder = new a_pathbox("txtExportFolder", choices.lcExportFolder);
    cmdExportFolder =
        makeButton<a_dots_button>("cmdExportFolder", "...", [this] { chooseFolder(); });
    txtFilename = holds(new a_textbox("txtFilename", 50, a_textbox::OneValue), choices.lcFilename);
    fields->addWide(
        section("  Folder and Filename for Export File",
                {new a_label("Export Folder"), besideEachOther({txtExportFolder, cmdExportFolder}),
                 new a_label("Filename ( limited to 50 characters in length )"),
                 besideEachOther({txtFilename, makeHint("(No Extension Required)")})}));
    txtFilename->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

void FILE_ACCOUNTS_EXPORT1::chooseFolder() {
    const QString folder = asking().chooseFolder({"Save Export File in Folder", "Export Folder",
                                                  core::folderToBeginIn(choices_.lcExportFolder)});
    if (folder.isEmpty()) return;
    txtExportFolder->setText(choices_.lcExportFolder = folder);
    txtFilename->setFocus();
}

bool FILE_ACCOUNTS_EXPORT1::verify() {
    const auto refuse = [](const char* title, const char* text, QWidget* where) {
        asking().tell(title, text, core::Icon::Stop);
        where->setFocus();
        return false;
    };
    if (choices_.lcExportFolder.isEmpty())
        return refuse("EXPORT FOLDER NOT SELECTED!",
                      "You did not select an export folder where the export file will be copied!",
                      cmdExportFolder);
    if (!QFileInfo(choices_.lcExportFolder).isDir())
        return refuse("EXPORT FOLDER NO LONGER EXISTS!",
                      "The export folder you selected no longer exists.  Select new export folder.",
                      cmdExportFolder);
    if (choices_.lcFilename.trimmed().isEmpty())
        return refuse("FILENAME NOT ENTERED!", "You did not enter a filename for the export file!",
                      txtFilename);
    if (!acceptsFileName(*txtFilename)) return false;
    // A file of ProSeries may be appended to, which is asked about at the end.
    if (choices_.isForProSeries() || core::mayReplace(tables::actualPath(choices_.path())))
        return true;
    txtFilename->setFocus();  // for another name
    return false;
}

FILE_ACCOUNTS_EXPORT2::FILE_ACCOUNTS_EXPORT2(Wizard& wizard, ExportChoices& choices)
    : WizardStep(wizard, stepLook("FILE_ACCOUNTS_EXPORT2", ExportCaption, "Export Options")),
      choices_(choices) {
    setMinimumSize(ExportStepSize);
    cmdNext->setText("&Export");
    choices.isForProSeries() ? addProSeriesPage() : addFieldsPage();

    auto* frame = new QGroupBox("  Range of Accounts to Export");
    auto* range = new Fields(frame);
    addBound(range, "First", choices.first);
    addBound(range, "Last", choices.last);
    fields->addWide(frame);
}

void FILE_ACCOUNTS_EXPORT2::addFieldsPage() {
    auto* chkAllFields = holds(new a_checkbox("chkAllFields", "All fields for all books selected."),
                               choices_.llAllFields);
    auto* chkLimitedFields = new a_checkbox(
        "chkLimitedFields", "Account number, account name, and adjusted trial balance only.");
    chkLimitedFields->setChecked(!choices_.llAllFields);
    chkAllFields->changed = [=] { chkLimitedFields->setEntry(!chkAllFields->isChecked()); };
    chkLimitedFields->changed = [=] { chkAllFields->setEntry(!chkLimitedFields->isChecked()); };
    fields->addWide(section("  Fields to Export", {chkAllFields, chkLimitedFields}));

    const BookChoice books = bookChoice("  Books to Export", "chkBT", "cmdAllBooks");
    for (int n = 1; n <= books.boxes.count; ++n)
        holds(books.boxes[n], choices_.llBT[n]);
    fields->addWide(books.frame);
}

void FILE_ACCOUNTS_EXPORT2::addProSeriesPage() {
    auto* frame = new QGroupBox("  Proseries Import File Options");
    auto* options = new Fields(frame);
    auto* cboGroups = holds(new GroupList, choices_.lnGroup);
    cboGroups->setObjectName("cboGroups");
    options->add(
        "&Group by",
        {cboGroups, makeHint("Amounts exported will be grouped and rounded by this group code.")});
    options->add("&Book", holds(new a_books("cboZRV1"), choices_.lnBook));
    for (const char* note :
         {"Proseries allows you to import up to 4 books; however, BOTH books must be in the SAME "
          "file.",
          "If you want to export P&L and BALANCE SHEET accounts using different books, do the "
          "following.",
          "First export the P&L accounts ONLY, then export the BALANCE SHEET accounts and select "
          "the SAME file that contains the P&L accounts.  You will be asked if you want to "
          "OVERWRITE, or append the export data to the file.  Select APPEND."})
        options->addWide(makeParagraph(note, 100));
    fields->addWide(frame);
}

void FILE_ACCOUNTS_EXPORT2::addBound(Fields* range, const QByteArray& name,
                                     ExportChoices::Bound& bound) {
    a_textbox* number = makeDisplay("txt" + name + "ACNO", bound.ACNO, 20);
    a_textbox* title = makeDisplay("txt" + name + "ACNA", bound.ACNA, 40);
    auto* lookup = new a_lookup_button("cmd" + name);
    connect(lookup, &QPushButton::clicked, this, [=, this, &bound] {
        tryTo([&] { pickBound(bound); });
        number->setText(bound.ACNO);
        title->setText(bound.ACNA);
    });
    range->add(name, {number, lookup, title});
}

bool FILE_ACCOUNTS_EXPORT2::verify() {
    if (!tryTo([this] { choices_.followChart(); })) return false;
    return asking().agree(
        "EXPORT CHART OF ACCOUNTS?",
        "Export chart of accounts based on the following:\n\nExport file type:  " +
            exportCaptions()[int(choices_.lnExportType) - 1] +
            "\n\nRange of accounts:  " + choices_.first.ACNO.trimmed() + " to " +
            choices_.last.ACNO.trimmed() + "\n\nExport folder:  " + choices_.lcExportFolder +
            "\n\nExport filename:  " + choices_.lcFilename + "\n\nOK TO PROCEED WITH EXPORT?");
}

void FILE_ACCOUNTS_EXPORT2::next() {
    create_export_file(choices_);
    moveTo(0);
}

}  // namespace exchange
