#pragma once

namespace shell {

void nameScreens();  // makes those of all folders known by their names

}  // namespace shell
