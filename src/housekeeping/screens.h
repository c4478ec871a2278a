#pragma once

namespace housekeeping {

void nameScreens();  // makes those of this folder known by their names

}  // namespace housekeeping
