// The dated copies that automatic archiving has made of the selected client, or of the client whose copy
// is selected: ABC_03_14_2024 in the archive folder. Nothing here asks; what refuses is a TableError.
#pragma once

#include <QDate>
#include <QStringList>

#include "core/client/client_files.h"
#include "tables/row_list.h"

namespace housekeeping {

class ArchiveCopies {
   public:
    ArchiveCopies();  // POPULATE_ARCLIST

    // FILENAME, LAST_MODI, NO_BOOKS and ACCOUNTS, in the order of their names.
    tables::RowList ARCLIST;
    static constexpr int Corrupt = -1, WithoutChart = -2;  // as ACCOUNTS
    bool has(int mark) const;

    const QString& client() const { return client_; }  // his stem, which UnArchive replaces
    static QString stemOf(const QString& copy);        // these take a FILENAME
    // The client file that its mark names; without a mark, ours.
    QString originalOf(const QString& copy) const;

    // In the place of the client file, as a whole or not at all. What that has and the copy lacks stays.
    void unarchive(const QString& copy, const core::AskedClientFile& replaced = {}) const;

    // One that cannot be erased stays whole, and in the list. The selected one is left out.
    struct Erased {
        int count = 0;
        QStringList refusals;
    };
    Erased eraseBefore(const QDate& date);
    Erased eraseNewerThan(const QString& copy);  // those of the same original

   private:
    void add(const QString& copy);
    Erased erase(const std::function<bool(const QString& copy)>& goes);

    QString client_;
};

}  // namespace housekeeping
