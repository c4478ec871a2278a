// The faults that have ended the program, kept for support in the system folder: ERRORLOG.DBF has a row
// for each, ERROR.MEM tells the next start to look, and what the user has seen moves on to ERRORLOG.BAK.
#pragma once

#include <QString>

namespace shell {

// Support knows errors by these numbers.
constexpr int OutOfMemory = 43, FileInUse = 108, AccessDenied = 1705, ProgramFault = 2000,
              Crashed = 2001;

struct Fault {
    int lnErrorNo;
    QString lcErrorMsg;
    QString lcErrorMsg2;  // what was being done, where that is known
    QString lcProc;
    int lnLineNo;
};

QString errorLogPath();
QString errorMarkerPath();

void logFault(const Fault& fault);  // throws TableError

// At the start: a crash that has ended an earlier run gets its row now, and one of this run will be noted
// in CRASH.TXT for the next.
void logCrashes();

// At the start. While there is no screen ERRORLOG_FORM to show new rows, or the log can't be moved on,
// everything stays for a later start.
void reviewErrorLog();

}  // namespace shell
