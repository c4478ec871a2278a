// The client on whose file every screen works, as its company profile describes him.
//
// The members carry the names under which they are known everywhere; most are fields of the profile
// (gnACLEN is its field ACLEN). They begin with what holds before any client is selected.
#pragma once

#include <QDate>
#include <QString>

#include "core/numbered.h"
#include "tables/record.h"

namespace tables {
class Table;
}

namespace core {

// What accounts and entries go by. Like all of the profile it belongs to everybody who works in the file.
struct Basis {
    QDate YR_END;
    int NO_BOOKS = 0;
    Numbered<QString, 3> books;  // what each is for: "TX - INCOME TAXES"
    int ACLEN = 0;
    QString ACPIC;
    friend bool operator==(const Basis&, const Basis&) = default;
};

struct SelectedClient {
    bool glFileSelected = false;
    QString gcFileSelected;  // folder and name of the client's files, without the extension

    QString gcCompany;
    QString gcEntity;  // I, S, P, C, N or O: individual, S corporation, partnership, ...
    QDate gdYr_End;
    QDate gdLast_BU;  // last backup

    // Account numbers.
    int gnACLEN = 25;
    QString gcACPIC = QString(25, 'X');  // a character each: 9 digit, A letter, X any, - itself
    int gnDeptStart = 0;
    int gnDeptLen = 0;  // 0: no departments

    // Books and captions.
    int gnNO_BOOKS = 3;
    QString gcNo_Books() const { return QString::number(gnNO_BOOKS); }
    Numbered<QString, 3> gcBT;         // gcBT1 ... gcBT3: TX, BK or OT
    Numbered<QString, 3> gcBTD;        // gcBT1D ... gcBT3D: their descriptions
    Numbered<QString, 10> gcGPrompt;   // gcG1Prompt ... gcG10Prompt: sets of group codes
    Numbered<QString, 10> gcPYPrompt;  // gcPY1Prompt ... gcPY10Prompt: prior years
    // That caption, or "Prior Year #3" where there is none.
    QString priorYear(int year) const;

    // His profile as it was taken over; a record without bytes before that (follow_profile.h).
    tables::Record profile;

    // Somebody has marked his file as checked out, and the person knows: he was asked or told, or it was he.
    bool isCheckoutKnown = false;

    // How reports begin.
    int gnDefBook = 1;
    int gnDefSort = 1;      // 1 by account type, 2 by account number
    int gcDefaultBook = 0;  // of the last listing of accounts or documents; 0: none yet
    bool glOmitZeroBalAccts = false;
    bool glRpt2Disk = false;  // into a file
    QString gcR2D_Folder;  // there, with a separator at its end; empty: beside the client's files

    // The account screens'; not part of the profile.
    int gnAL_LastAcct = 0;  // PK of the account shown last; 0: none
    bool glAL_LSaved = false;
};

SelectedClient& selectedClient();

// Of any client file. Throws TableError.
tables::Record profileOf(const QString& stem);
tables::Record profileOf(const tables::Table& COPRO);
Basis basisOf(const tables::Record& profile);

// Takes over what the profile's record says, all of it or, when it is damaged, nothing.
void COPRO2MEM(const tables::Record& profile);

}  // namespace core
