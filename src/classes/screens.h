// Screens and programs by their names, for the menu's commands, favourite reports and support, who know
// no more of them. Those that no menu opens are found, too. A screen that opens another one does not
// come here: it includes its header, constructs it, and reads what it hands back.
#pragma once

#include <QStringList>
#include <functional>
#include <memory>
#include <stdexcept>

#include "classes/a_form.h"

namespace classes {

// Nothing was opened, because an argument is missing or makes no sense. The text is for who typed it.
struct BadArguments : std::runtime_error {
    explicit BadArguments(const QString& why) : std::runtime_error(why.toStdString()) {}
};

// What stands behind a name, counted from 0. These throw BadArguments; value() answers a text that may
// be missing.
struct Arguments : QStringList {
    QString needed(int place, const QString& what) const;
    bool flag(int place) const;  // "true" or ".T.", "false" or ".F."; a missing one is false
    int number(int place, int least, int most) const;  // a missing one is the least
};

// Each folder names its own, once, at the program's start. A program does more than open one screen.
enum class Needs { Client, Nothing };
using MakeScreen = std::function<std::unique_ptr<a_form>(const Arguments&)>;
using Program = std::function<void(const Arguments&)>;
void nameScreen(const QString& name, MakeScreen make, Needs needs = Needs::Client);
void nameProgram(const QString& name, Program program, Needs needs = Needs::Client);
template <class Screen>
void nameScreen(const QString& name, Needs needs = Needs::Client) {
    nameScreen(
        name, [](const Arguments&) { return std::make_unique<Screen>(); }, needs);
}
void nameTemplates();  // those of this folder that open no report
void forgetNames();    // for tests, which name their stand-ins

// Names are the same in any letter case.
bool isNamed(const QString& name);
bool needsClient(const QString& name);
QStringList allNames();

// Comes back when it has ended, and answers its result. An unknown name is BadArguments.
QString runNamed(const QString& name, const QStringList& arguments = {});
// For a named program whose screen hands something back: what was chosen there, as support is to read it.
void tellResult(const QString& result);

}  // namespace classes
