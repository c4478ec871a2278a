#pragma once

namespace reports {

void nameScreens();  // makes those of this folder known by their names

}  // namespace reports
