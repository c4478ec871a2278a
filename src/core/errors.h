#pragma once

namespace core {

// Thrown to abandon the running command: a person has said No to trying a busy file again, or the
// system ends the program. It passes through every screen that the command has opened and closes
// them, and their tables, on its way to where commands begin. Only a_form::tryTo stops it before that, to keep
// a screen in which something is typed, unless the program ends. It is no std::exception, so that code which
// handles errors does not stop it by mistake.
//
// The question itself is asked in one place. The program installs it at its start:
//
//     tables::setBusyQuestion([](const tables::TableError& error) {
//         if (!asking().agree("ERROR ENCOUNTERED!", ...)) throw Abandoned();
//         return true;
//     });
class Abandoned {};

}  // namespace core
