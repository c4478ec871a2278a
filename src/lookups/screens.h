#pragma once

namespace lookups {

void nameScreens();  // makes those of this folder known by their names

}  // namespace lookups
