#pragma once

namespace classification {

void nameScreens();  // makes those of this folder known by their names

}  // namespace classification
