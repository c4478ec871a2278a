// How the commands stand in the main menu. The menu bar is made of it, and whoever offers the menu's
// commands elsewhere reads it here.
#pragma once

#include <QString>
#include <vector>

#include "shell/options.h"

namespace shell {

// A line between bars, a command, or a menu with bars of its own.
struct MenuItem {
    MenuItem() = default;
    MenuItem(OptionCode code) : prompt(promptOf(code)), code(code) {}
    MenuItem(const QString& prompt, std::vector<MenuItem> bars)
        : prompt(prompt), bars(std::move(bars)) {}

    QString prompt;  // with & before its access key
    OptionCode code = {};
    std::vector<MenuItem> bars;

    bool isSeparator() const { return prompt.isEmpty(); }
    QString caption() const { return QString(prompt).remove('&'); }
    // Disabled while no client is selected: a menu, when all that is in it needs one.
    bool needsFile() const;
};

const std::vector<MenuItem>& mainMenu();

}  // namespace shell
