#include "clientfiles/locate/housekeeping_locate_data_files.h"

#include <QDir>

#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "classes/queued_options.h"
#include "clientfiles/locate/data_file_scan.h"
#include "core/asking.h"
#include "core/configuration/pending_configuration.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "printing/report_form.h"
#include "tables/file.h"

namespace clientfiles {

using namespace classes;
using core::asking;
using Locate = HOUSEKEEPING_LOCATE_DATA_FILES;

namespace {

constexpr char Incomplete[] = "The scan was stopped and is NOT complete.";

const struct {
    const char *caption, *order, *layout, *lcRT_SORTED;
} Sorts[] = {{"Filename", "FNAME, LASTMOD DESC", "ZRV_FILES_FILENAME",
              "Sorted by Filename and Last Modified"},
             {"Date Modified", "LASTMOD DESC, FNAME", "ZRV_FILES_MODIFIED",
              "Sorted by Last Modified and Filename"},
             {"Location (drive and folder)", "FPATH, FNAME", "ZRV_FILES_FOLDER",
              "Sorted by Folder, Filename, and Last Modified"}};

a_numberbox* counter(const char* name, const char* mask = "999,999,999") {
    auto* box = new a_numberbox(name, mask);
    box->setReadOnly(true);
    return box;
}

}  // namespace

QString fileListingMarker() { return core::settings().gcSysFiles + "OPEN_FILELISTING.MEM"; }

Locate::HOUSEKEEPING_LOCATE_DATA_FILES(std::optional<QString> lcNewFolder)
    : a_form("HOUSEKEEPING_LOCATE_DATA_FILES", "Locate Data Files"),
      lcNewFolder(std::move(lcNewFolder)) {
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(
        new a_label("This option will find all data files on your computer or a network.  A report "
                    "showing all files found will be displayed."));
    lines->addWidget(searchOptions());
    auto* results = new QHBoxLayout;
    results->addWidget(scanResults(), 1);
    results->addWidget(
        opgSort = new a_optiongroup(
            "opgSort", {Sorts[0].caption, Sorts[1].caption, Sorts[2].caption}, "Sort Report by"));
    opgSort->choose(3);
    lines->addLayout(results);
    lines->addWidget(defaultFolder());
    lines->addLayout(new Buttons({cmdScan = new a_commandbutton("cmdScan", "&Scan"),
                                  cmdView = new a_commandbutton("cmdView", "&View Files"),
                                  cmdDone = new a_commandbutton("cmdDone", "&Done")}));

    connect(cmdStart, &QPushButton::clicked, this, &Locate::chooseStart);
    connect(cmdUpdate, &QPushButton::clicked, this, &Locate::changeDefaultFolder);
    connect(cmdScan, &QPushButton::clicked, this, &Locate::scan);
    connect(cmdView, &QPushButton::clicked, this, &Locate::viewFiles);
    connect(cmdDone, &QPushButton::clicked, this, &Locate::done);
    watch_.callOnTimeout(this, &Locate::showProgress);
    setState(State::Idle);
}

Locate::~HOUSEKEEPING_LOCATE_DATA_FILES() = default;

QWidget* Locate::searchOptions() {
    auto* frame = new QGroupBox("[  Search Options  ]");
    auto* fields = new Fields(frame);
    fields->add("Starting DRIVE or FOLDER",
                {txtStart = new a_pathbox("txtStart", platform::rootOf(QDir::currentPath())),
                 cmdStart = new a_dots_button("cmdStart")});
    cmdStart->setToolTip("Select starting drive or folder.");
    fields->add(chkSubFolders = new a_checkbox("chkSubFolders", "Search all sub-folders?"));
    chkSubFolders->setChecked(true);
    fields->add("Current Folder Being Scanned",
                txtCurrentFolder = new a_pathbox("txtCurrentFolder"));
    return frame;
}

QWidget* Locate::scanResults() {
    auto* frame = new QGroupBox("[  Scan Results  ]");
    auto* fields = new Fields;
    fields->add("Folders scanned", txtFolders = counter("txtFolders"));
    fields->add("Files scanned", txtFiles = counter("txtFiles"));
    fields->nextColumn();
    fields->add("Data files found", txtDataFiles = counter("txtDataFiles"));
    fields->add("Elapsed time",
                {txtElapsed = counter("txtElapsed", "999999"), makeHint("seconds")});
    auto* lines = new QVBoxLayout(frame);
    lines->addLayout(fields);
    lines->addWidget(lblStopped = new a_label({}, "lblStopped"));
    return frame;
}

QWidget* Locate::defaultFolder() {
    auto* frame = new QGroupBox("[  Change Default Data Folder  ]");
    auto* fields = new Fields;
    fields->add("Default Data Folder",
                txtDefaultDataFolder = new a_pathbox(
                    "txtDefaultDataFolder", lcNewFolder.value_or(core::settings().gcDataDir)));
    auto* choice = new QHBoxLayout;
    choice->addWidget(cboDefaultDataFolder = new a_combobox("cboDefaultDataFolder"), 1);
    choice->addWidget(cmdUpdate = new a_commandbutton("cmdUpdate", "Update"));
    auto* lines = new QVBoxLayout(frame);
    lines->addLayout(fields);
    lines->addWidget(
        new a_label("Change Default Data Folder to:  ( Click the Update button after selecting a "
                    "folder to save selection. )"));
    lines->addLayout(choice);
    return frame;
}

void Locate::shown() {
    cmdScan->setFocus();
    asking().tell(
        "LOCATE DATA FILES.",
        "Select your search options, then click the SCAN button.\n\nIf you do NOT want to "
        "search your entire hard drive, change the STARTING FOLDER.\n\nWhen the scan is "
        "complete, if there are files found, you will be asked if you want to view the "
        "files OR you can click the VIEW button.",
        core::Icon::Information);
}

void Locate::QueryUnload() { watch_.isActive() ? scan_->stop() : release(); }

void Locate::setState(State state) {
    const bool hasRows = state == State::Found || state == State::FoundSome;
    for (QWidget* control :
         std::initializer_list<QWidget*>{opgSort, cboDefaultDataFolder, cmdUpdate, cmdView})
        control->setEnabled(hasRows);
    for (QWidget* control : std::initializer_list<QWidget*>{cmdStart, chkSubFolders, cmdDone})
        control->setEnabled(state != State::Scanning);
    cmdScan->setEnabled(state == State::Idle || state == State::FoundSome);
}

void Locate::chooseStart() {
    const QString chosen = asking().chooseFolder(
        {.title = "Select Start Location", .prompt = "Start with", .folder = txtStart->text()});
    if (chosen.isEmpty()) return;
    if (!platform::isSameFile(chosen, txtStart->text())) setState(State::Idle);
    txtStart->setText(chosen);
}

void Locate::scan() {
    txtCurrentFolder->setFocus();  // Esc must find the screen while its buttons are off
    setState(State::Scanning);
    lblStopped->setText("Press Esc to stop the scan.");
    cboDefaultDataFolder->clear();
    elapsed_.start();
    scan_ = std::make_unique<DataFileScan>(txtStart->text(), chkSubFolders->isChecked());
    watch_.start(40);
}

void Locate::showProgress() {
    const bool hasEnded = scan_->hasEnded();  // before the counts are read, which are final then
    const DataFileScan::Progress progress = scan_->progress();
    txtFolders->setNumber({progress.folders, 0});
    txtFiles->setNumber({progress.files, 0});
    txtDataFiles->setNumber({progress.dataFiles, 0});
    txtElapsed->setNumber({elapsed_.elapsed() / 1000, 0});
    txtCurrentFolder->setText(hasEnded ? QString() : progress.folder);
    if (hasEnded) scanHasEnded();
}

void Locate::scanHasEnded() {
    watch_.stop();
    const bool isComplete = scan_->isComplete();
    const tables::RowList folders = scan_->found().distinct("FPATH");
    for (const tables::RowList::Row& folder : folders)
        cboDefaultDataFolder->add(folder.text("FPATH"));
    lblStopped->setText(isComplete ? "" : Incomplete);
    setState(folders.isEmpty() ? State::Idle : isComplete ? State::Found : State::FoundSome);
    (cmdScan->isEnabled() ? cmdScan : cmdView)->setFocus();
    if (!isComplete) return;
    if (folders.isEmpty())
        asking().tell("NO DATA FILES FOUND!",
                      "There were no data files found in the folders searched!");
    else if (asking().agree("VIEW FILES?", "Do you wish to view the files that were found?"))
        viewFiles();
}

void Locate::viewFiles() {
    const auto& sort = Sorts[opgSort->chosen() - 1];
    const QString title = "ZORVANE DATA FILES LISTING";
    report_writer::Values values;
    values.set("lcRT_TITLE", title);
    values.set("lcRT_SORTED", QString(sort.lcRT_SORTED));
    values.set("lcRT_STARTPATH",
               QString("Starting folder is " + platform::inCapitals(scan_->start) + " and " +
                       (scan_->withSubFolders ? "includes sub-folders."
                                              : " does NOT include sub-folders.")));
    if (!scan_->isComplete()) values.set("lcRT_MEMO", QString(Incomplete));
    printing::REPORT_FORM(sort.layout, scan_->found().sort(sort.order), values, "V", title);
}

void Locate::changeDefaultFolder() {
    const QString now = txtDefaultDataFolder->text();
    const QString chosen = platform::withSeparator(cboDefaultDataFolder->currentText());
    if (chosen == now)
        return asking().tell(
            "FOLDER SELECTED SAME AS DEFAULT DATA FOLDER!",
            "The folder you selected is the same as the current default data folder!");
    if (!asking().agree("CHANGE DEFAULT DATA FOLDER?",
                        "Change DEFAULT DATA FOLDER from\n\n" + now + "\n\nTO\n\n" + chosen,
                        core::Button::No))
        return;
    if (lcNewFolder) {
        lcNewFolder = chosen;
    } else {
        bool isStored = false;
        tryTo([&] {
            core::PendingConfiguration configuration;
            configuration.set("DATADIR", core::storedPath(chosen));
            isStored = configuration.store();
        });
        if (!isStored) return;
        core::settings().gcDataDir = chosen;
    }
    txtDefaultDataFolder->setText(chosen);
}

void Locate::done() {
    release();
    if (!core::exists(fileListingMarker())) return;
    const Hidden hidden(*this);
    QFile::remove(tables::actualPath(fileListingMarker()));
    if (asking().agree("RETURN TO FILE LISTING SCREEN?",
                       "Do you wish to return to the File Listing screen?"))
        queueOption(OptionCode::FileListing);
}

}  // namespace clientfiles
