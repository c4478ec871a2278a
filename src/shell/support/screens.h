#pragma once

namespace shell {

void nameSupportScreens();

}  // namespace shell
