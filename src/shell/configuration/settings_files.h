// The configuration as a whole: back to its defaults, out of a saved file, into one, and into the system
// folders of other users. A saved file is a copy of the table. Mail passwords leave it encrypted only.
#pragma once

#include "core/configuration/pending_configuration.h"
#include "platform/other_users.h"

namespace shell {

// Favourite reports, recent clients and a few others stay as they are.
void restore_defaults(core::PendingConfiguration& pending);

// Every field of its first live record; a password that can't be read here is left blank. Nothing when it
// is no whole table with the fields of ours, or has no record.
using SavedSettings = std::map<QByteArray, tables::Value>;
std::optional<SavedSettings> readSavedSettings(const QString& file, const tables::Layout& ours);

QString withExtensionCFG(const QString& file);
// Whole or not at all. Answers why it has failed; nothing when it is written.
QString saveSettings(const tables::Record& configuration, const QString& file);

// None where all users share one configuration, or where ours does not lie in the profile folder.
std::vector<platform::OtherUser> usersToCopyTo();
QString systemFolderOf(const platform::OtherUser& user);
bool copySettings(const tables::Record& configuration, const platform::OtherUser& user);

}  // namespace shell
