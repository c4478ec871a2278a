// One run of the updater. Its program folder is the working folder. The arguments:
//     1   the folder of the product's configuration (or core::FinishOnly)
//     2   a version in the place of the configuration's, or NONE
//     3   TRUE: only find out whether there is a newer update
//     4   TRUE: start the product afterwards
#pragma once

#include <QStringList>

#include "updater/windows/updater_base.h"

namespace updater {

void runUpdater(const QStringList& arguments, xfrm& mainWindow);

}  // namespace updater
