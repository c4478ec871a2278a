#include "exchange/consolidation/file_accounts_consolidate.h"

#include "classes/controls/labels.h"
#include "classes/controls/paragraph.h"
#include "classes/controls/short_hand.h"
#include "classes/own_window.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/progress_note.h"
#include "core/stored_paths.h"
#include "exchange/import/closing.h"
#include "exchange/wizards.h"

namespace exchange {

using namespace classes;
using core::asking;
using core::Icon;

namespace {

using Answer = FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT::Answer;

bool isTooLong(const QString& path, int width) { return core::storedPath(path).size() > width; }

const QString OtherYearEnd = "Year End Dates Do Not Match";

QString textOfYearEnd(const QString& own, const QString& file, const QString& primary) {
    return "The year end of " + own + " in the file " + file +
           " does not match the primary file's year end of " + primary;
}

QDate yearEndOf(const QString& stem) {
    const tables::Record profile = core::profileOf(stem);
    return profile.date(profile.layout().field("YR_END"));
}

std::optional<Consolidation::Mode> askForMode(const QString& target) {
    if (!core::IS_DATA_FILE(core::memberPath(target, core::Member::COPRO)))
        return Consolidation::Mode::Create;
    const core::Button answer = asking().show(
        {"CONSOLIDATION FILE EXISTS!",
         "The consolidation file " + target +
             " already exists.  Would you like to overwrite this file?\n\nClick YES to OVERWRITE "
             "the file.\n\nClick NO to UPDATE the balances in the file.\n\nClick CANCEL to change "
             "your consolidation options.",
         Icon::Question, core::Buttons::YesNoCancel});
    if (answer == core::Button::Cancel) return {};
    return answer == core::Button::Yes ? Consolidation::Mode::Overwrite
                                       : Consolidation::Mode::Update;
}

// Its own entries and prior years stay, and would stand beside the balances of another year.
bool mayUpdate(const QString& target) {
    const QDate own = yearEndOf(target), primary = core::selectedClient().gdYr_End;
    if (own != primary)
        asking().tell(OtherYearEnd,
                      textOfYearEnd(core::SayDate(own, 4), target, core::SayDate(primary, 4)) +
                          ", so you can not update it:  bring it into the same year first, or "
                          "overwrite it.",
                      Icon::Stop);
    return own == primary;
}

void warnOfType(const InconsistentAccount& account) {
    asking().tell(
        "ACCOUNT TYPES INCONSISTANT!",
        QString("The following account number from the %1 has an account type that is INCONSISTENT "
                "with the account type of an account with the SAME number that has already been "
                "consolidated.\n\nThis will result in the CONSOLIDATED trial balance being OUT OF "
                "BALANCE!\n\nAccount from %1:  %2 - %3  Acct Type:  %4\n\nConsolidated previously "
                "as account type:  %5\n\nYou will need to change the account type and "
                "re-consolidate in order to remedy this problem.")
            .arg(QFileInfo(account.source).fileName(), account.ACNO.trimmed(),
                 account.ACNA.trimmed(), account.ACTYPE.trimmed(), account.typeBefore.trimmed()));
}

}  // namespace

FILE_ACCOUNTS_CONSOLIDATE::FILE_ACCOUNTS_CONSOLIDATE()
    : a_form("FILE_ACCOUNTS_CONSOLIDATE", "Consolidate Charts of Account"),
      stem_(core::selectedClient().gcFileSelected),
      list_(stem_) {
    const auto button = [this](const char* name, const char* caption, auto work) {
        return makeButton(name, caption, [this, work] { tryTo([&] { (this->*work)(); }); });
    };
    const ConsolidationList::Target target = list_.target();
    txtConsolName =
        new a_textbox("txtConsolName", ConsolidationList::TargetWidth, a_textbox::OneValue);
    txtConsolName->setText(target.CONSOLNAME);
    txtConsolName->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    txtConsolLoc = new a_pathbox("txtConsolLoc", target.CONSOLLOC);
    auto* cmdConsolLoc =
        makeButton<a_dots_button>("cmdConsolLoc", "...", [this] { chooseFolder(); });
    auto* last = new Fields;
    last->add("Date of Last Consolidation",
              makeDisplay("txtConsolLast", core::SayDate(list_.CONSOLLAST(), 4), 10));

    grdFiles = new a_entrygrid("grdFiles", rows_,
                               {{"FILENAME", "File Location and Name"}, {"INCLUDE", "Include"}});
    grdFiles->rowsInSight = 6;
    grdFiles->setGrowingColumn(0);
    grdFiles->tick("INCLUDE");
    grdFiles->changed = [this] { storeTicks(); };
    connect(grdFiles, &a_grid::rowChanged, this, [this] { showCompany(); });
    txtCompany = makeDisplay("txtCompany");
    txtCompany->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(
        new a_label("File Name for Consolidated File (  will be created if it doesn't exist )"));
    parts->addWidget(txtConsolName);
    parts->addWidget(new a_label("Location ( Folder where consolidated file will be created. )"));
    parts->addWidget(besideEachOther({txtConsolLoc, cmdConsolLoc}));
    parts->addLayout(last);
    parts->addWidget(section(
        "Files to Consolidate",
        {makeHint("File selected, plus those listed below, will be consolidated!"), grdFiles,
         besideEachOther(
             {txtCompany, button("cmdAdd", "&Add", &FILE_ACCOUNTS_CONSOLIDATE::addFile),
              button("cmdDelete", "&Delete", &FILE_ACCOUNTS_CONSOLIDATE::deleteFile)})}));
    parts->addLayout(dialogButtons({button("cmdOK", "&OK", &FILE_ACCOUNTS_CONSOLIDATE::proceed)}));
    showFiles(0);
}

ConsolidationList::Target FILE_ACCOUNTS_CONSOLIDATE::shownTarget() const {
    return {txtConsolName->text().trimmed(), txtConsolLoc->text().trimmed()};
}

void FILE_ACCOUNTS_CONSOLIDATE::showFiles(int row) {
    files_ = list_.files();
    rows_.clear();
    for (const ConsolidationList::File& file : files_)
        rows_.add(file.stem, file.INCLUDE);
    rows_.setCurrent(std::size_t(row));
    grdFiles->refresh();
    showCompany();
}

void FILE_ACCOUNTS_CONSOLIDATE::showCompany() {
    const auto row = std::size_t(grdFiles->currentRow());
    txtCompany->setText(row < files_.size() ? files_[row].COMPANY : QString());
}

void FILE_ACCOUNTS_CONSOLIDATE::storeTicks() {
    for (std::size_t row = 0; row < files_.size(); ++row) {
        const bool isTicked = rows_[row].flag("INCLUDE");
        if (isTicked == files_[row].INCLUDE) continue;
        if (tryTo([&] { list_.include(files_[row].number, isTicked); }))
            files_[row].INCLUDE = isTicked;
        else
            rows_[row].set("INCLUDE", !isTicked);
    }
}

void FILE_ACCOUNTS_CONSOLIDATE::chooseFolder() {
    const QString shown = txtConsolLoc->text();
    const QString folder =
        asking().chooseFolder({"Select Directory", "Consolidation Folder?",
                               QFileInfo(shown).isDir() ? shown : core::settings().gcDataDir});
    if (folder.isEmpty()) return;
    if (isTooLong(folder, ConsolidationList::TargetWidth))
        return asking().tell(
            "FOLDER LENGTH GREATER THAN 100 CHARACTERS!",
            "The folder you select is MORE than 100 characters.  You must select a "
            "different folder.",
            Icon::Stop);
    txtConsolLoc->setText(folder);
    findChild<QWidget*>(files_.empty() ? "cmdAdd" : "cmdOK")->setFocus();
}

void FILE_ACCOUNTS_CONSOLIDATE::addFile() {
    const QString file = asking().chooseFile({.title = "SELECT A ZRV FILE FOR CONSOLIDATION",
                                              .button = "OK",
                                              .filters = {{"ZRV files (B1 extension)", "*.B1"}},
                                              .folder = core::settings().gcDataDir});
    if (file.isEmpty()) return;
    const QString stem = core::stemOf(file);
    if (core::isSameClientFile(stem, stem_))
        return asking().tell("FILE ALREADY INCLUDED!",
                             "You can NOT select the file you currently have selected.  It will "
                             "automatically be included.",
                             Icon::Stop);
    if (list_.has(stem))
        return asking().tell("FILE ALREADY SELECTED!",
                             "The file you selected is already in the list.", Icon::Stop);
    if (isTooLong(stem, ConsolidationList::PathWidth))
        return asking().tell("FILE LOCATION AND NAME TOO LONG!",
                             "The location and name of the file you selected are MORE than 120 "
                             "characters.  You must copy it to a folder with a shorter name.",
                             Icon::Stop);
    list_.add(stem);
    showFiles(int(files_.size()));
}

void FILE_ACCOUNTS_CONSOLIDATE::deleteFile() {
    const auto row = std::size_t(grdFiles->currentRow());
    if (row >= files_.size())
        return asking().tell("UNABLE TO DELETE", "You cannot delete because no entry is selected!");
    list_.remove(files_[row].number);
    showFiles(0);
}

void FILE_ACCOUNTS_CONSOLIDATE::giveUp() {
    tryTo([this] {
        if (shownTarget() != list_.target() &&
            asking().agree(
                "SAVE CHANGES?",
                "Do you wish to SAVE your changes?\n\nEither the consolidation file name "
                "or the consolidation location was changed."))
            list_.setTarget(shownTarget());
    });
    release();
}

void FILE_ACCOUNTS_CONSOLIDATE::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_Escape ? giveUp() : a_form::keyPressEvent(event);
}

bool FILE_ACCOUNTS_CONSOLIDATE::acceptsTarget() {
    const auto [name, folder] = shownTarget();
    const ConsolidationList::Target stored = list_.target();
    if (name.isEmpty()) {
        asking().tell("FILE NAME NOT ENTERED!",
                      "You did NOT enter a name for the consoliated file!", Icon::Stop);
        txtConsolName->setFocus();
        list_.setTarget({stored.CONSOLNAME, folder});
        return false;
    }
    if (!acceptsFileName(*txtConsolName)) return false;

    const bool isFolder = !folder.isEmpty() && QFileInfo(folder).isDir();
    list_.setTarget({name, isFolder ? folder : stored.CONSOLLOC});
    if (isFolder) return isOtherFile(shownTarget().stem());
    asking().tell("FOLDER DOES NOT EXIST OR NOT ACCESSIBLE!",
                  "The selected location for the consolidated file does NOT exist or can NOT be "
                  "accessed!  You must select a new folder.",
                  Icon::Stop);
    chooseFolder();
    return false;
}

bool FILE_ACCOUNTS_CONSOLIDATE::isOtherFile(const QString& target) const {
    const bool isPrimary = core::isSameClientFile(target, stem_);
    if (!isPrimary && !list_.has(target)) return true;
    asking().tell("CONSOLIDATION FILE IS IN USE",
                  isPrimary
                      ? "The Consolidated File cannot be the same as the file you currently "
                        "have selected.  Enter a new Name or Location for the the "
                        "consolidated file."
                      : "The Consolidated File cannot be one of the files in the list.  Enter "
                        "a new Name or Location for the consolidated file.",
                  Icon::Stop);
    return false;
}

QStringList FILE_ACCOUNTS_CONSOLIDATE::includedFiles() {
    const QDate primary = core::selectedClient().gdYr_End;
    bool isYearChecked = true;
    QStringList included;
    for (const ConsolidationList::File& file : std::vector(files_)) {  // they are shown anew below
        if (!file.INCLUDE) continue;
        if (!core::IS_DATA_FILE(core::memberPath(file.stem, core::Member::COPRO))) {
            asking().tell("FILE NOT FOUND",
                          "The file " + file.stem +
                              " was not found.  This file cannot be included in the consolidation.",
                          Icon::Information);
            return {};
        }
        if (const QDate own = yearEndOf(file.stem); isYearChecked && own != primary) {
            FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT prompt(core::SayDate(own, 4), file.stem,
                                                          core::SayDate(primary, 4));
            prompt.run();
            abandonIfEnded();
            if (prompt.lnAnswer == Answer::Cancel) return {};
            if (prompt.lnAnswer == Answer::Exclude) {
                list_.include(file.number, false);
                showFiles(int(rows_.current()));
                continue;
            }
            isYearChecked = prompt.lnAnswer != Answer::YesToAll;
        }
        included += file.stem;
    }
    if (included.isEmpty())
        asking().tell("NO FILES TO CONSOLIDATE!",
                      "There are NO files entered to consolidate or none of them are marked to "
                      "include.  Nothing to do!",
                      Icon::Stop);
    return included;
}

void FILE_ACCOUNTS_CONSOLIDATE::proceed() {
    if (!acceptsTarget()) return;
    const QStringList listed = includedFiles();
    if (listed.isEmpty()) return;

    const QString target = shownTarget().stem();
    {
        const Hidden meanwhile(*this);
        const core::AskedClientFile replaced(target);
        const std::optional<Consolidation::Mode> mode = askForMode(target);
        if (!mode || (mode == Consolidation::Mode::Update && !mayUpdate(target))) return;
        if (!write({stem_, listed, target, *mode, replaced})) return;
        tryTo([&] { list_.noteConsolidated(); });
        clientfiles::ADD_FILE(core::memberPath(target, core::Member::COPRO));
        asking().tell(
            "CONSOLIDATION SUCCESSFUL",
            "Consolidation successful!  The consolidated file will now be opened for use.\n\n"
            "NOTE:  Only the balances of this year were added up, not those of PRIOR YEARS.",
            Icon::Information);
    }
    lcFileSelected = target;
    release();
}

bool FILE_ACCOUNTS_CONSOLIDATE::write(const Consolidation& what) {
    Consolidated outcome;
    try {
        const core::ProgressNote note("CONSOLIDATING FILES ...");
        outcome = consolidate(what);
    } catch (const OtherRelease& other) {
        asking().tell(
            "FILE IS OF ANOTHER VERSION!",
            "The file " + other.stem +
                " was written by another version of Zorvane.  Open it once, so that it is "
                "converted, and then consolidate again.\n\nNothing has been consolidated.",
            Icon::Stop);
        return false;
    }
    std::ranges::for_each(outcome.inconsistent, warnOfType);
    if (outcome.hasAdded) tryTo([&] { check_ac_length(what.target); });  // the file is made
    return true;
}

FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT::FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT(
    const QString& lcConsolFileYrEnd, const QString& lcConsolFileName,
    const QString& lcPrimaryFileYrEnd)
    : a_form("FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT", OtherYearEnd) {
    const auto button = [this](const char* name, const char* caption, Answer answer) {
        return makeButton(name, caption, [=, this] { lnAnswer = answer, release(); });
    };
    auto* parts = new QVBoxLayout(this);
    parts->addWidget(
        makeParagraph(textOfYearEnd(lcConsolFileYrEnd, lcConsolFileName, lcPrimaryFileYrEnd) +
                          ".  Are you sure you want to include this file in the consolidation?",
                      std::max(80, int(lcConsolFileName.size()) * 5 / 4),  // a path is not broken
                      "lblQuestion"));
    parts->addLayout(dialogButtons({button("cmdYes", "&Yes", Answer::Yes),
                                    withTip("Add this file and add any more found without asking.",
                                            button("cmdYesToAll", "Yes to &All", Answer::YesToAll)),
                                    button("cmdExclude", "&Exclude", Answer::Exclude)}));
}

void FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_Escape ? giveUp() : a_form::keyPressEvent(event);
}

}  // namespace exchange
