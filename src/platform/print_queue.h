#pragma once

namespace platform {

// Has the system's print queue refused the job that this thread has just sent? Qt does not say so.
bool isLastJobRefused();

}  // namespace platform
