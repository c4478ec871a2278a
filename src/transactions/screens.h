#pragma once

namespace transactions {

void nameScreens();  // makes those of this folder known by their names

}  // namespace transactions
