// What the program at random use can reach: it presses every button, and types paths.
#pragma once

#include <QString>

// From now on this process, and whatever it starts, writes nothing outside `folder` and has no network.
// False: this system has no such fence.
bool fenceIn(const QString& folder);
