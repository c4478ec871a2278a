#pragma once

namespace shell {

void nameUpdateScreens();

}  // namespace shell
