// Opens a screen in the sizes that users choose and checks that nothing in it is cut off, that no control
// covers another, and that at 100 per cent it fits into a main window of 1280 x 640. With ZRV_SHOTS set
// to a folder, each size is also saved there as a picture.
//
//     expectRoomForAll([] { return std::make_unique<file_groups>("G1"); });
#pragma once

#include <functional>
#include <memory>

#include "classes/a_form.h"

void expectRoomForAll(const std::function<std::unique_ptr<classes::a_form>()>& make);
