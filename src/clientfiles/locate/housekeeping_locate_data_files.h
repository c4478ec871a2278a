// Locate Data Files: searches a drive or folder for client files, shows what it has found as a report, and
// makes one of their folders the default data folder. Esc or the close box stops a search.
#pragma once

#include <QElapsedTimer>
#include <QTimer>
#include <optional>

#include "classes/a_form.h"
#include "classes/controls/a_pathbox.h"

namespace clientfiles {

class DataFileScan;

// The File Listing leaves this file when it sends a person here; Done then offers the way back.
QString fileListingMarker();

class HOUSEKEEPING_LOCATE_DATA_FILES : public classes::a_form {
    Q_OBJECT

   public:
    // With a folder, that is shown as the default one, and another is only handed back, not stored.
    explicit HOUSEKEEPING_LOCATE_DATA_FILES(std::optional<QString> lcNewFolder = {});
    ~HOUSEKEEPING_LOCATE_DATA_FILES() override;

    std::optional<QString> lcNewFolder;

   protected:
    void shown() override;
    void QueryUnload() override;

   private:
    QWidget* searchOptions();
    QWidget* scanResults();
    QWidget* defaultFolder();

    enum class State { Idle, Scanning, Found, FoundSome };
    void setState(State state);
    void chooseStart();
    void scan();
    void showProgress();
    void scanHasEnded();
    void viewFiles();
    void changeDefaultFolder();
    void done();

    std::unique_ptr<DataFileScan> scan_;
    QTimer watch_;
    QElapsedTimer elapsed_;

    classes::a_pathbox *txtStart, *txtCurrentFolder, *txtDefaultDataFolder;
    classes::a_checkbox* chkSubFolders;
    classes::a_numberbox *txtFolders, *txtFiles, *txtDataFiles, *txtElapsed;
    classes::a_label* lblStopped;
    classes::a_optiongroup* opgSort;
    classes::a_combobox* cboDefaultDataFolder;
    classes::a_commandbutton *cmdStart, *cmdUpdate, *cmdScan, *cmdView, *cmdDone;
};

}  // namespace clientfiles
