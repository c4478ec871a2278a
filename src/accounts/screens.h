#pragma once

namespace accounts {

void nameScreens();  // makes those of this folder known by their names

}  // namespace accounts
