// The one definition of the main menu: the menu bar is made of it, and whoever offers the menu's
// commands elsewhere reads it here.
#pragma once

#include <QString>
#include <vector>

#include "classes/queued_options.h"

namespace shell {

using classes::OptionCode;

// A pad of the menu bar, or a bar of a menu. It has a code or bars of its own; one with neither is a line.
struct MenuItem {
    QString prompt = {};  // with & before its access key
    OptionCode code = 0;
    bool needsFile = false;  // disabled while no client is selected
    std::vector<MenuItem> bars = {};
    QString shortcut = {};  // works in every screen

    bool isSeparator() const { return prompt.isEmpty(); }
    QString caption() const { return QString(prompt).remove('&'); }
};

const std::vector<MenuItem>& mainMenu();

}  // namespace shell
