// Somebody at a third workstation, who changes what the two others go by: books that come and go, accounts that
// get other numbers or are deleted, other closing accounts. Until he is killed.
#pragma once

#include <QString>

[[noreturn]] void changeClientsIn(const QString& folder, unsigned seed);
