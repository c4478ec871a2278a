// A user with nothing but an empty profile folder, and client files for him.
//
//     NewUser user;
//     const QString abc = user.makeClient("ABC");
#pragma once

#include <QTemporaryDir>

#include "core/client_tables.h"
#include "core/selected_client.h"
#include "core/settings.h"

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
