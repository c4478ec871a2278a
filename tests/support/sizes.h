// Opens a screen in the sizes that users choose and checks that nothing in it is cut off and no control
// covers another. With ZRV_SHOTS set to a folder, each of them is also saved there as a picture.
//
//     expectRoomForAll([] { return std::make_unique<file_groups>("G1"); });
#pragma once

#include <functional>
#include <memory>

#include "classes/a_form.h"

void expectRoomForAll(const std::function<std::unique_ptr<classes::a_form>()>& make);
