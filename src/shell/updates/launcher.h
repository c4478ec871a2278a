// Hands over to the updater, a program of its own that replaces this one.
#pragma once

#include <QStringList>

namespace shell {

// Shows the update options: when asked to, or when an update is due. If the user goes on, the updater is
// started and the program ends, without its shutdown.
void update_app(bool llDoUpdate = false);

// At the start, before anything that ships with the program is read. False: the program is to end, since
// an updater is at work, or was just started to finish an update that was cut short; then it starts the
// program again with these arguments. From now on, updaters see that the program is in use.
bool isProgramFolderWhole(const QStringList& arguments);

}  // namespace shell
