// The other users of this computer, and files that are put into their profile folders.
#pragma once

#include <QByteArray>
#include <QStringList>
#include <vector>

namespace platform {

struct OtherUser {
    QString name;
    QString folder;  // his profile, with a separator at its end
};
// The folders beside this user's own into which he may look, and that hold a NTUSER.DAT or are the home of
// one of the system's accounts.
std::vector<OtherUser> otherUsers();

// Writes a file, whole or not at all, and makes the folders on the way there. `steps` are their names and,
// last, the file's. What is made belongs to the profile's owner. He may have put links there to make us
// write elsewhere, so none is followed. False: it has failed, or he could not have changed the file.
bool putIntoProfile(const QString& profile, const QStringList& steps, const QByteArray& bytes);

QStringList homesOfAccounts();  // none on Windows

}  // namespace platform
