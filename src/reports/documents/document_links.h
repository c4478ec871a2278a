// The links from a client's accounts to their supporting documents: read, and changed together.
#pragma once

#include <QStringList>
#include <vector>

#include "tables/table.h"

namespace reports {

struct DocumentLink {
    tables::RecordNumber account = 0;
    QString ACNO;
    QString DOCPATH1;      // as core::pathFromStored() gives it, trimmed
    QString NEWPATH = {};  // proposed
};
using DocumentLinks = std::vector<DocumentLink>;

bool isMissingDocument(const QString& path);

DocumentLinks documentLinks(const tables::Table& COA);     // by their paths
DocumentLinks missingDocuments(const tables::Table& COA);  // by folder, file and account
QStringList documentFolders(const tables::Table& COA);     // each once, ascending

struct Relinked {
    int count = 0;             // of the accounts that have their NEWPATH now
    QStringList tooLong = {};  // the numbers of those for which it has no room
};
// In one unit of work. An account that no longer has the DOCPATH1 that was read is left alone.
Relinked relink(const tables::Table& COA, const DocumentLinks& links);
void tellTooLong(const Relinked& relinked);  // if there are any

}  // namespace reports
