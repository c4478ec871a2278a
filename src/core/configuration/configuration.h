// The configuration table: one record of settings for this user, or for all users of the computer.
// Loading it fills settings(); places that need a setting which is not there read the table.
#pragma once

#include <QString>
#include <utility>
#include <vector>

#include "tables/table.h"
#include "tables/value.h"

namespace core {

QString configurationPath();
// For reading alone where this user may not change it: somebody else has made it for everybody.
tables::Table openConfiguration();

// The record that counts: the first that is not deleted. Where an older release has loaded saved settings,
// those that they replaced stand in front of them.
tables::Record configurationIn(const tables::Table& table);

// The values with which a configuration begins, as a record for that table.
tables::Record newConfiguration(const tables::Table& table);

// Writes these fields of the record in one change, and nothing while there is no table or it may only be
// read. Folders and client files go through storedPath(). A text that has no room there, or characters
// that tables don't know, leaves its field empty: folders are then the usual ones, and the client is
// missing among the recent ones at the next start. Answers whether everything is stored.
bool putInConfiguration(const std::vector<std::pair<QByteArray, tables::Value>>& values);

// Settings and selected client as they are before anything is loaded; folders of the program itself
// stay.
void DECLARE_PUBLICS();
// Creates or repairs the table, then loads it; a new user gets the sample client. One that cannot be
// read is kept under another name, which the user is told, and the settings are those of a new
// configuration. One that may only be read, or whose description is missing, is loaded as it is.
void MAKE_CFG();
// Loads it, and makes sure that the data, backup and archive folders exist. Books and captions of a
// selected client stay his own.
void CFG_TO_MEM();

// --- No screen calls this one; it belongs to the system and stays.

void TABLE_VALIDATION();

}  // namespace core
