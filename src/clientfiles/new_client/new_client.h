// What the New Client wizard collects, and the client file that is made of it.
#pragma once

#include <QDate>
#include <QString>
#include <optional>

#include "core/client/client_files.h"
#include "core/numbered.h"

namespace clientfiles {

struct NewClient {
    NewClient();  // with the books that the configuration has for new clients

    static inline const QString NoNameYet = "NEW FILE", NoCompanyYet = "New Company";

    QString lcDataDir;
    QString lcFileName = NoNameYet;
    QString stem() const { return lcDataDir.trimmed() + lcFileName.trimmed(); }
    // The client file there that the person has agreed to lose.
    std::optional<core::AskedClientFile> agreedToLose = {};
    bool wouldOverwriteUnasked() const;

    QDate ldSetup;
    QString lcCompany = NoCompanyYet;
    QDate ldYr_End;
    QString lcFID;
    QString lcEntity = "S";
    int lnACLen = 10;
    QString lcACPic = "9999999999";
    bool llDefaultCOA = false;

    int lnNO_BOOKS = 1;
    core::Numbered<QString, 3> lcBT, lcBTD;
    core::Numbered<bool, 3> llBTR{true, true, true};
};

// The tables with the journals and the profile, in the place of no other client file than the one that
// was agreed to. Throws TableError.
void makeClientFile(const NewClient& client);

}  // namespace clientfiles
