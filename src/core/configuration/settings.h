// What holds for this user and this program, whatever client is selected.
//
// The members carry the names under which the settings are known everywhere: to the configuration
// screen, to the fields of the configuration table (gnQAOpen is its field QAOPEN) and to support.
// They begin with the values of a new configuration. Settings that only one place needs are read from
// the table there: DL_SOURCE, ATB_RPT, NO_BOOKS and the mail servers.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>

#include "core/numbered.h"

namespace core {

struct Settings {
    Settings();

    // The program itself; known from the start on and never stored.

    static inline const QString gc_AppDesc = "Zorvane";  // in captions and messages
    static inline const QString gc_VerNum = "6.0";
    static inline const QString gcVerPrefix = "ZRV06";  // begins the names of its own files
    static inline const QString gcTablesVer = ".10";
    QDate gc_VerDate{2006, 1, 1};  // of the program file
    bool glDevelopment = false;
    bool glAutoUpd = true;  // looks for a newer updater at the start
    QString gcAllUsers;     // "ALL": one configuration for all users of the computer

    // Folders; all end in a separator.
    QString gcSysFiles;     // the configuration and the other files of this user
    QString gcSysAllUsers;  // those of all users
    QString gcTempDir;
    QString gcDataDir;  // new client files
    QString gcBU_Dest;  // backups; empty while it cannot be reached
    QString gcArcDir;   // automatic archives; likewise

    // Client files.
    Numbered<QString, 8>
        gcLastFile;  // gcLastFile1 ... gcLastFile8: "1. " and the stem, latest first
    Numbered<QString, 8> gcLastComp;  // gcLastComp1 ... gcLastComp8: their companies and year ends
    bool glAutoSelect = true;         // open the latest one at the start
    bool glAutoArc = false;           // archive a changed client when another one is selected
    bool glAcctList = true;           // the account listing comes before the accounts

    // Dates typed with two digits for the year.
    int gnCentury = 19;
    int gnRollover = 20;

    // Screens.
    int gnFormAdj = 100;  // size in per cent
    int gnDefSS = 100;    // the same, as the windows use it
    bool glXPThemes = true;
    bool glWToolbar = true;  // toolbars with words

    // Reports.
    bool glPFP = false;  // ask for the printer each time
    bool glRFP = false;  // come back to the report's screen afterwards
    bool glRShading = true;
    struct FavoriteReport {
        QString command;  // "DO APP_MENU WITH " and the number of a menu command
        QString caption;
    };
    Numbered<FavoriteReport, 15> gaQRpts;

    // Updates.
    int gnDL_Option = 1;  // 1 internet, 2 internet with a copy for others, 3 that copy
    QDateTime gtDL_Last;

    // Quick Access pane.
    int gnQAName = 1;   // a client shows as 1 company and year end, 2 folder and file, 3 file
    int gnQAOpen = 2;   // opens 1 where it was, 2 on the right, 3 on the left, 4 not at all
    int gnQADock = 2;   // where it was docked last
    int gnQAClick = 1;  // starts an entry at 1 a click, 2 a double click
    static constexpr int NeverPlaced = -32768;
    int gnQALeft = NeverPlaced;
    int gnQATop = NeverPlaced;
    int gnQAWidth = 0;  // 0: never sized
    int gnQAHeight = 0;

    // What a new client file begins with. The selected client has captions of its own.
    Numbered<QString, 3> gcBT{"TX", "BK", "OT"};  // gcBT1 ... gcBT3: kinds of books
    Numbered<QString, 3> gcBTD{"INCOME TAXES", "FINANCIAL STATEMENTS", "OTHER"};  // gcBT1D ...
    Numbered<QString, 10> gcGPrompt;   // gcG1Prompt ... gcG10Prompt: sets of group codes
    Numbered<QString, 10> gcPYPrompt;  // gcPY1Prompt ... gcPY10Prompt: prior years
};

// The ones in force.
Settings& settings();

}  // namespace core
