#include "report_writer/progress.h"

#include <utility>

namespace report_writer {

Progress* Progress::innermost_ = nullptr;

Progress::Progress(Told told) : told_(std::move(told)), outer_(std::exchange(innermost_, this)) {}
Progress::~Progress() { innermost_ = outer_; }

}  // namespace report_writer
