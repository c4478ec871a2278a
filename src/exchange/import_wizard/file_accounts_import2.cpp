#include "exchange/import_wizard/file_accounts_import2.h"

#include "classes/look.h"
#include "classes/own_window.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/files.h"
#include "exchange/import/import_data.h"
#include "exchange/import_wizard/file_accounts_import.h"
#include "exchange/import_wizard/file_accounts_import_atb.h"
#include "exchange/import_wizard/file_accounts_import_zrv.h"
#include "exchange/import_wizard/layout_dialogs.h"
#include "exchange/wizards.h"

namespace exchange {

using namespace classes;
using core::asking;

namespace {

bool hasLayout(ImportType type) { return type >= ImportType::Csv && type <= ImportType::Txt; }

bool isOwnSource(const ImportChoices& choices, const QString& file) {
    const QString& stem = core::selectedClient().gcFileSelected;
    if (choices.lnImportType != ImportType::ClientFile ||
        !core::isSameClientFile(core::stemOf(file), stem))
        return false;
    asking().tell("INVALID ZRV FILE SELECTED!",
                  "You can NOT import the chart of accounts from the file " + stem +
                      " since you currently have that file selected!",
                  core::Icon::Stop);
    return true;
}

bool askAtbMapping(AtbMapping& mapping, const ImportChoices& choices) {
    FILE_ACCOUNTS_IMPORT_ATB dialog(mapping, choices.llBook);
    dialog.run();
    return dialog.llOK2Continue;
}

std::optional<ClientFileOptions> askClientFileOptions() {
    FILE_ACCOUNTS_IMPORT_ZRV dialog;
    dialog.run();
    return dialog.options;
}

DuplicateAnswer askAboutDuplicate(const QString& existing, const QString& imported) {
    FILE_ACCOUNTS_IMPORT_DUPE dialog(existing, imported);
    dialog.run();
    abandonIfEnded();
    return dialog.answer;
}

}  // namespace

FILE_ACCOUNTS_IMPORT2::FILE_ACCOUNTS_IMPORT2(Wizard& wizard, ImportChoices& choices)
    : WizardStep(wizard,
                 stepLook("FILE_ACCOUNTS_IMPORT2", ImportCaption, "Import File and Options")),
      choices_(choices) {
    setMinimumSize(ImportStepSize);
    cmdNext->setText("&Import");
    fields->addWide(books());
    fields->addWide(options());
    fields->addWide(file());
}

QWidget* FILE_ACCOUNTS_IMPORT2::books() {
    const BookChoice chosen = bookChoice("  Books to Import", "chkBook", "cmdSelectAll");
    for (int n = 1; n <= chosen.boxes.count; ++n)
        holds(chosen.boxes[n], choices_.llBook[n]);
    cboYear = holds(new a_period("cboYear"), choices_.lnYear);
    cboYear->setFocusPolicy(Qt::ClickFocus);
    return besideEachOther({chosen.frame, section("  &Year to Import", {cboYear})});
}

QWidget* FILE_ACCOUNTS_IMPORT2::options() {
    chkDeleteAll =
        holds(new a_checkbox("chkDeleteAll", "Delete ALL accounts in file before importing."),
              choices_.llDeleteAll);
    chkAfterImport = holds(
        new a_checkbox("chkAfterImport",
                       "After importing, delete the accounts that meet the following criteria."),
        choices_.llAfterImport);
    chkNoBalanceNew =
        holds(new a_checkbox("chkNoBalanceNew", "Do NOT import NEW accounts that have NO balance!"),
              choices_.llNoBalanceNew);

    auto* spnYears = new a_spinner("spnYears", 1, 10);
    spnYears->setValue(10);
    spnYears->setEnabled(false);
    auto* criteria = new a_container("cntCriteria");
    auto* lines = new QGridLayout(criteria);
    lines->setContentsMargins(4 * look::Gap, 0, 1, 1);
    lines->addWidget(new a_label("1.  There is no current year balance and no transactions of any "
                                 "kind for this account."),
                     0, 0, 1, 3);
    lines->addWidget(new a_label("2.  There are no prior year balances for"), 1, 0);
    lines->addWidget(spnYears, 1, 1);
    lines->addWidget(new a_label("years."), 1, 2);
    lines->setColumnStretch(2, 1);

    for (QWidget* aboutBalances : QWidgetList{chkAfterImport, criteria, chkNoBalanceNew})
        aboutBalances->setEnabled(choices_.lnImportType != ImportType::ClientFile);
    lines->setVerticalSpacing(0);
    QGroupBox* frame =
        section("  Import Options", {chkDeleteAll, chkAfterImport, criteria, chkNoBalanceNew});
    frame->layout()->setSpacing(2);
    return frame;
}

QWidget* FILE_ACCOUNTS_IMPORT2::file() {
    txtImportFile = new a_pathbox("txtImportFile", choices_.lcImportFile);
    cmdImportFile = new a_dots_button("cmdImportFile");
    cmdDefineLayout = new a_commandbutton("cmdDefineLayout", "Define &Layout");
    cmdDefineLayout->setEnabled(hasLayout(choices_.lnImportType) &&
                                !choices_.lcImportFile.isEmpty());
    connect(cmdImportFile, &QPushButton::clicked, this, [this] { chooseFile(); });
    connect(cmdDefineLayout, &QPushButton::clicked, this, [this] { defineLayout(); });
    return section("  File to Import",
                   {besideEachOther({txtImportFile, cmdImportFile}), cmdDefineLayout});
}

void FILE_ACCOUNTS_IMPORT2::chooseFile() {
    const QString chosen = asking().chooseFile({.title = "IMPORT FILE CONTAINING ACCOUNT DATA",
                                                .prompt = "Import File",
                                                .button = "Select",
                                                .filters = importFilters(choices_.lnImportType),
                                                .folder = lastImportFolder()});
    if (chosen.isEmpty() || isOwnSource(choices_, chosen)) return;
    rememberImportFolder(core::folderOf(chosen));
    txtImportFile->setText(choices_.lcImportFile = chosen);
    if (!hasLayout(choices_.lnImportType)) return cmdNext->setFocus();

    cmdDefineLayout->setEnabled(true);
    asking().tell("DEFINE LAYOUT OF IMPORT DATA FILE!",
                  "You will need to define the file layout of your import file so ZRV will know "
                  "where to find the data that will be imported.\n\nClick the DEFINE LAYOUT button "
                  "just below the field containing the name of your import file!");
    cmdDefineLayout->setFocus();
}

void FILE_ACCOUNTS_IMPORT2::defineLayout() {
    if (choices_.lnImportType == ImportType::Csv)
        FILE_ACCOUNTS_IMPORT_CSV(choices_.layouts.csv).run();
    if (choices_.lnImportType == ImportType::Txt)
        FILE_ACCOUNTS_IMPORT_TXT(choices_.layouts.txt).run();
    if (choices_.lnImportType == ImportType::Xls)
        FILE_ACCOUNTS_IMPORT_XLS(choices_.layouts.xls, cboYear->id() > 1).run();
    cmdNext->setFocus();
}

bool FILE_ACCOUNTS_IMPORT2::verify() {
    if (!choices_.lcImportFile.isEmpty()) return confirmImport(choices_);
    asking().tell("IMPORT FILE NOT SELECTED!",
                  "You did NOT select an import file that contains your chart of accounts data!");
    cmdImportFile->setFocus();
    return false;
}

void FILE_ACCOUNTS_IMPORT2::next() {
    std::optional<Hidden> meanwhile;
    const AfterImport then = import_data(
        choices_, {.beforeConverting = [&] { meanwhile.emplace(*this); },
                   .mapAtb = [&](AtbMapping& mapping) { return askAtbMapping(mapping, choices_); },
                   .clientFile = {askClientFileOptions, askAboutDuplicate}});
    meanwhile.reset();
    if (then == AfterImport::AnotherYear) offerYearBefore();
    if (then == AfterImport::End) moveTo(0);
}

void FILE_ACCOUNTS_IMPORT2::offerYearBefore() {
    chkDeleteAll->setEntry(false);
    chkNoBalanceNew->setEntry(true);
    chkAfterImport->setEntry(false);
    cboYear->setId(std::min(cboYear->id() + 1, cboYear->count()));
    cmdDefineLayout->setFocus();  // that year's balances stand in another column
}

}  // namespace exchange
