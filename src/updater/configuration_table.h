// The product's configuration table, as far as the updater knows it: its name tells product and version.
#pragma once

#include "updater/run_state.h"

namespace updater {

bool findConfiguration(RunState& run);  // lcprogram, lcProgPrefix, lcVerNo, lcappname
void readOptions(RunState& run);        // gndl_option, gcDL_SOURCE

// The date of the last update. A table that cannot take it is told of, and the run goes on.
void stampInstallation(const RunState& run);
void stampNoUpdateNeeded(const RunState& run);

// With the network path in the place of a mapped drive.
QString UNCPATH(const QString& path, int bufferSize = 500);

}  // namespace updater
