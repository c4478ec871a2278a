// Tables described by the shipped table TABLE_MASTER: a row for each table, field and index.
#pragma once

#include <QString>

namespace core {

enum class Validate { Check = 1, Repair = 2 };
// Check: does the table differ from its description? Repair: gives it the described fields and builds
// its indexes; answers false. Both make a table that is missing.
bool VALIDATE_FS(const QString& lcTTV, Validate lnDoWhat = Validate::Check);
void VALIDATE_IK(const QString& lcTTV, bool llForceRebuild = false);

}  // namespace core
