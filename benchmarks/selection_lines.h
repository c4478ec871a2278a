// What a person waits for who goes on to another client.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// `stem` is a client file that lacks nothing but its company profile. The other side reads its tables
// once, byte for byte. What the program keeps for its user goes into `folder`.
std::vector<Line> selectionLines(const QString& folder, const QString& stem);

}  // namespace bench
