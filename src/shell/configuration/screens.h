#pragma once

namespace shell {

void nameConfigurationScreens();

}  // namespace shell
