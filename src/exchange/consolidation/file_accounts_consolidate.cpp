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
#include "tables/cursor.h"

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
           " does not match the primary file's year end of " + primary + ".";
}

struct Doubt {
    QString title, text;  // empty: there is none
};

Doubt aboutCompany(const ConsolidationList::File& file, const AddedClient& own) {
    if (own.COMPANY == file.added || file.added.isEmpty()) return {};
    return {"Another Company's File", "The file " + file.stem + " was that of " + file.added +
                                          " when it was added to the list.  It is now that of " +
                                          own.COMPANY + "."};
}

Doubt aboutYearEnd(const QString& stem, const AddedClient& own, const AddedClient& primary) {
    if (own.YR_END == primary.YR_END) return {};
    return {OtherYearEnd,
            textOfYearEnd(core::SayDate(own.YR_END, 4), stem, core::SayDate(primary.YR_END, 4))};
}

// Balances are added to the book that has the same place. One of the files may keep fewer.
Doubt aboutBooks(const QString& stem, const AddedClient& own, const AddedClient& primary) {
    const qsizetype both = std::min(own.books.size(), primary.books.size());
    if (own.books.first(both) == primary.books.first(both)) return {};
    return {"Books Do Not Match",
            "The books of the file " + stem + " ( " + own.books.join(", ") +
                " ) do not match the primary file's books ( " + primary.books.join(", ") +
                " ).  Balances are added by the place of the book, the first to the first, "
                "whatever its type."};
}

Answer ask(const Doubt& doubt) {
    FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT prompt(doubt.title, doubt.text);
    prompt.run();
    abandonIfEnded();
    return prompt.lnAnswer;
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

bool hasEntries(const QString& stem) {
    return std::ranges::any_of(std::array{core::Member::CTH, core::Member::JTH}, [&](auto member) {
        return tables::Cursor(core::openMember(stem, member, {.readOnly = true})).first();
    });
}

// An update of last year's file. What else is in it stays, and would pass for the new year's.
bool agreesToYearEnd(const QString& target, const AddedClient& own, const AddedClient& primary) {
    if (own.YR_END == primary.YR_END) return true;
    const QString old = core::SayDate(own.YR_END, 4), current = core::SayDate(primary.YR_END, 4);
    QString text = textOfYearEnd(old, target, current) +
                   "\n\nIf you update that file, its year end will be " + current +
                   ", and its balances of " + old +
                   " will be REPLACED.  Its PRIOR YEAR balances stay as they are.";
    if (hasEntries(target))
        text +=
            "  The transactions and journal entries that were made in it, such as eliminations, "
            "stay, too.  Those that are posted will be ADDED to the new balances.";
    if (own.YR_END < primary.YR_END)
        text +=
            "\n\nTo keep the old balances as those of the prior year, click NO, open the "
            "consolidated file, and choose Reset for New Year in the Housekeeping menu.  Then "
            "consolidate again.";
    return asking().agree(OtherYearEnd, text + "\n\nUPDATE THE FILE NOW?", core::Button::No);
}

// They are never added up, but reports compare with them.
QString whosePriorYears(Consolidation::Mode mode) {
    const QString whose =
        mode == Consolidation::Mode::Update
            ? "The consolidated file has kept its own PRIOR YEAR balances"
            : "PRIOR YEAR balances are those of " + core::selectedClient().gcCompany.trimmed() +
                  " alone, or, for an account that it lacks, of the file that has the account";
    return "NOTE:  Only the balances of this year were added up.  " + whose +
           ".  Keep that in mind where a report compares years.";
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

// Colleagues tick, add and delete files here, too.
bool FILE_ACCOUNTS_CONSOLIDATE::isListAsShown() {
    if (list_.files() == files_) return true;
    showFiles(0);
    asking().tell(
        "CHANGED BY ANOTHER USER!",
        "Another user has changed the list of files to consolidate.\n\nTherefore, nothing "
        "has been consolidated yet!  Check the list, and do it again.",
        Icon::Stop);
    return false;
}

QStringList FILE_ACCOUNTS_CONSOLIDATE::includedFiles(QHash<QString, AddedClient>& agreed) {
    const AddedClient primary = *agreed.insert(stem_, AddedClient(stem_));
    QStringList included;
    QStringList settled;  // what is not asked about any more
    for (const ConsolidationList::File& file : std::vector(files_)) {  // they are shown anew below
        if (!file.INCLUDE) continue;
        if (!core::IS_DATA_FILE(core::memberPath(file.stem, core::Member::COPRO))) {
            asking().tell("FILE NOT FOUND",
                          "The file " + file.stem +
                              " was not found.  This file cannot be included in the consolidation.",
                          Icon::Information);
            return {};
        }
        const AddedClient own(file.stem);
        agreed.insert(file.stem, own);
        Answer answer = Answer::Yes;
        for (const Doubt& doubt : {aboutCompany(file, own), aboutYearEnd(file.stem, own, primary),
                                   aboutBooks(file.stem, own, primary)}) {
            if (doubt.text.isEmpty() || settled.contains(doubt.title)) continue;
            answer = ask(doubt);
            if (answer == Answer::Cancel) return {};
            if (answer == Answer::Exclude) break;
            if (answer == Answer::YesToAll) settled += doubt.title;
        }
        if (answer == Answer::Exclude) {
            list_.include(file.number, false);
        } else {
            included += file.stem;
            if (own.COMPANY == file.added) continue;
            list_.acceptCompany(file.number, own.COMPANY);
        }
        showFiles(int(rows_.current()));
    }
    if (included.isEmpty())
        asking().tell("NO FILES TO CONSOLIDATE!",
                      "There are NO files entered to consolidate or none of them are marked to "
                      "include.  Nothing to do!",
                      Icon::Stop);
    return included;
}

void FILE_ACCOUNTS_CONSOLIDATE::proceed() {
    if (!acceptsTarget() || !isListAsShown()) return;
    QHash<QString, AddedClient> agreed;
    const QStringList listed = includedFiles(agreed);
    if (listed.isEmpty()) return;

    const QString target = shownTarget().stem();
    {
        const Hidden meanwhile(*this);
        const core::AskedClientFile replaced(target);
        const std::optional<Consolidation::Mode> mode = askForMode(target);
        if (!mode) return;
        if (mode == Consolidation::Mode::Update) {
            const AddedClient own(target);
            if (!agreesToYearEnd(target, own, *agreed.find(stem_))) return;
            agreed.insert(target, own);
        }
        if (!write({stem_, listed, target, *mode, agreed, replaced})) return;
        tryTo([&] { list_.noteConsolidated(); });
        clientfiles::ADD_FILE(core::memberPath(target, core::Member::COPRO));
        asking().tell(
            "CONSOLIDATION SUCCESSFUL",
            "Consolidation successful!  The consolidated file will now be opened for use.\n\n" +
                whosePriorYears(*mode),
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
    : FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT(
          OtherYearEnd, textOfYearEnd(lcConsolFileYrEnd, lcConsolFileName, lcPrimaryFileYrEnd)) {}

FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT::FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT(const QString& title,
                                                                               const QString& doubt)
    : a_form("FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT", title) {
    const auto button = [this](const char* name, const char* caption, Answer answer) {
        return makeButton(name, caption, [=, this] { lnAnswer = answer, release(); });
    };
    qsizetype longest = 0;  // a path, which is not broken
    for (const QString& word : doubt.split(' '))
        longest = std::max(longest, word.size());
    auto* parts = new QVBoxLayout(this);
    parts->addWidget(
        makeParagraph(doubt + "  Are you sure you want to include this file in the consolidation?",
                      std::max(80, int(longest) * 5 / 4), "lblQuestion"));
    parts->addLayout(dialogButtons({button("cmdYes", "&Yes", Answer::Yes),
                                    withTip("Add this file and add any more found without asking.",
                                            button("cmdYesToAll", "Yes to &All", Answer::YesToAll)),
                                    button("cmdExclude", "&Exclude", Answer::Exclude)}));
}

void FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_Escape ? giveUp() : a_form::keyPressEvent(event);
}

}  // namespace exchange
