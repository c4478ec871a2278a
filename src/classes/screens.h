// Screens by their names, for whoever knows no more of them: the menu's commands, favourite reports,
// support. Those that no menu opens are found, too.
#pragma once

#include <functional>
#include <memory>

#include "classes/a_form.h"

namespace classes {

// Each folder names its own, once, at the program's start. Logical arguments are "true" and "false".
using MakeScreen = std::function<std::unique_ptr<a_form>(const QStringList& arguments)>;
void nameScreen(const QString& name, MakeScreen make);
void nameTemplates();  // those of this folder
bool hasScreen(const QString& name);

// Comes back when it has closed, with its answer. One that is not there yet is told of, and answers
// nothing, as if it had been cancelled.
QVariant runScreen(const QString& name, const QStringList& arguments = {});

// The same for programs: commands that do more than open one screen.
using Program = std::function<void(const QStringList& arguments)>;
void nameProgram(const QString& name, Program program);
void runProgram(const QString& name, const QStringList& arguments = {});

}  // namespace classes
