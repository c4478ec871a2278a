// The layouts of all reports. A few definitions, each in a file of this folder, serve many names; what
// tells two reports apart is their name, and the values of the run.
#pragma once

#include <optional>

#include "report_writer/layout.h"

namespace layouts {

// In any letter case; with "_l" behind the name it prints landscape. Nothing when there is no such name.
std::optional<report_writer::Layout> layoutNamed(const QString& name,
                                                 const report_writer::Values& values);

}  // namespace layouts
