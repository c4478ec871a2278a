#pragma once

namespace core {

// Copies the sample client, ABC, into the data folder.
void COPY_SAMPLE_DATA_FILES(bool llSilent = false);

}  // namespace core
