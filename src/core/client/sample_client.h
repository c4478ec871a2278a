// The sample client, ABC, which ships with the program: new users find it open at the first start, and
// the tutorial works with it.
#pragma once

namespace core {

// Copies it into the data folder; on a new configuration it becomes the first of the recent files. An
// ABC that is there already is replaced as a whole, and only when the user agrees. Answers whether it
// was copied.
enum class ExistingABC { Ask, Keep };
bool COPY_SAMPLE_DATA_FILES(bool llSilent = false, ExistingABC existing = ExistingABC::Ask);

void tellWhereTheSampleIs();  // after a copy that was silent

}  // namespace core
