// What the steps of one run of the updater share.
#pragma once

#include "updater/package/descriptor.h"
#include "updater/windows/updater_base.h"

namespace updater {

// Thrown to end the run; all has been said by then.
struct RunEnded {};
[[noreturn]] inline void CLOSE_WIND() { throw RunEnded(); }

enum DownloadOption { Leftover = 0, Download, DownloadAndShare, FromSharedFolder };

struct RunState : UpdateNames {
    explicit RunState(xfrm& mainWindow) : window(mainWindow) {}

    xfrm& window;

    // Folders end in a separator.
    QString gcSysFiles;     // of the configuration
    QString programFolder;  // the working folder
    QString lcappfolder;    // the same, unless a developer has entered another for the silent check
    QString gcDL_SOURCE;    // shared with other workstations

    QString lcprogram;  // the configuration table
    QString lcappname = "the application";
    int gndl_option = Download;
    bool llCheck4Update = false;
    bool llrestart = false;
    bool llContinueOn = false;  // a package lies ready in the configuration folder
    bool llupdaterequired = true;

    QString programName() const;
    QString programFile() const { return programFolder + programName(); }
    QString ownPackage() const;  // in the configuration folder, in the letters that they have there
    QString ownDescriptor() const;
    QString updateFoundFlag() const;
};

}  // namespace updater
