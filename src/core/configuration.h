// The configuration table: one record of settings for this user, or for all users of the computer.
// Loading it fills settings(); places that need a setting which is not there read the table.
#pragma once

#include <QString>

#include "tables/table.h"

namespace core {

QString configurationPath();
tables::Table openConfiguration();

void DECLARE_PUBLICS();  // settings and selected client as they are before anything is loaded
void MAKE_CFG();         // creates or repairs the table, then loads it
// Loads it, and makes sure that the data, backup and archive folders exist. Books and captions of a
// selected client stay his own.
void CFG_TO_MEM();
void TABLE_VALIDATION();

}  // namespace core
