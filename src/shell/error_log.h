// The faults that have ended the program, kept for support in the system folder: ERRORLOG.DBF has a row
// for each, ERROR.MEM tells the next start to look, and what the user has seen moves on to ERRORLOG.BAK.
#pragma once

#include <QString>
#include <optional>

#include "tables/table.h"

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

struct LoggedError {
    tables::Table log;
    tables::Record row;
};
// The first that the user has not seen; else the last one that he has. Throws TableError.
std::optional<LoggedError> latestError();
void markAllReviewed();  // none is offered again

// At the start: offers to send a new row to the maker. Where the log can't be moved on, its rows stay.
void reviewErrorLog();

}  // namespace shell
