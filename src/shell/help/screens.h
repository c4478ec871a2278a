#pragma once

namespace shell {

void nameHelpScreens();

}  // namespace shell
