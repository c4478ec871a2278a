// What random use has left: each client is opened as the program would, and looked at more closely.
#pragma once

#include <QStringList>

// What is wrong, a line each, in all client files and system folders below `folder`. After an import that
// has left out old entries, the balances of other books are right only when all is posted anew.
enum class Posting { AsItIs, Anew };
QStringList faultsBelow(const QString& folder, Posting posting);
