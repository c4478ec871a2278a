#pragma once

namespace printing {

void nameScreens();  // makes those of this folder known by their names

}  // namespace printing
