// A user with nothing but an empty profile folder, and client files for him.
//
//     NewUser user;
//     const QString abc = user.makeClient("ABC");
#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "tables/unit.h"

// Settings and selected client are as at the program's start, with their folders below `folder`; the
// rules for client files hold. What ships with the program is there.
class NewUser {
   public:
    NewUser();
    ~NewUser();

    QString path(const QString& name) const { return folder.filePath(name); }
    // A client file in the data folder, with a profile of a year to 12/31/2025, account numbers of
    // four digits and two books; answers the stem.
    QString makeClient(const QString& name, const QString& company = "Miller & Sons");

    QTemporaryDir folder;

   private:
    core::ClientTableRules rules_;
};

void selectClient(const QString& stem);  // without any check
QString companyOf(const QString& stem);
// Writes into a field, as another workstation or an older release may have done.
template <class T>
void setField(const QString& stem, core::Member member, tables::RecordNumber number,
              QByteArrayView field, const T& value) {
    const tables::Table table = core::openMember(stem, member);
    const tables::Record before = table.record(number);
    tables::Record after = before;
    after.set(table.field(field), value);
    EXPECT_EQ(tables::change(table, before, after), tables::Written::Done);
}

// As Client Information does it: a new book gets what the entries post to it.
void setNumberOfBooks(const QString& stem, int NO_BOOKS);
