#pragma once

namespace shell {

void showClient();  // in the title and the status panel

// Before a screen opens while no other is open: the client as colleagues have left him, in the title and the status
// panel, too. Tells what must not change under somebody's hands: whose file it is, and the year.
void followClient();

}  // namespace shell
