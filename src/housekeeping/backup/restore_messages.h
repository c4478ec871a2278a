// What a person is asked and told around a restore.
#pragma once

#include "housekeeping/backup/restore.h"

namespace housekeeping {

void tellNothingRestored(const QString& why);
bool agreesToOverwrite(const QStringList& clients, const QString& folder);
void tellOutcome(const Restore::Outcome& outcome, const QString& folder);
bool agreesToList(const QString& folder);

}  // namespace housekeeping
