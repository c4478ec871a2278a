// ZRVON.MEM in the profile folder tells others that the program runs, or has not ended in order. The
// program itself never reads it, and does without where it can't be written.
#pragma once

namespace shell {

void setRunningMarker();    // in the user's profile; with ALL in that of all users
void eraseRunningMarker();  // in both

}  // namespace shell
