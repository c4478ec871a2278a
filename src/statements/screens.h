#pragma once

namespace statements {

void nameScreens();  // makes those of this folder known by their names

}  // namespace statements
