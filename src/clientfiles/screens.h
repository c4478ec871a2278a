#pragma once

namespace clientfiles {

void nameScreens();  // makes those of this folder known by their names

}  // namespace clientfiles
