// The steps from the command line to the selected client, in the order in which they run. `word` is
// the first word behind the program's name; it counts when it begins with one of these, in capitals:
//     ALL          one configuration for all users of the computer
//     NEWCFG       a new configuration, with its defaults
//     ASK2UPDATE   older client files are converted only after asking again
//     NOSELECT     no client is selected at the start
#pragma once

#include <QString>

#include "core/configuration/settings.h"

class QWidget;

namespace shell {

void takeWord(const QString& word);         // gcAllUsers
void SYSTEM_SETUP(const QString& word);     // folders, the updater, and what holds for all tables
void setUpIn(const QString& systemFolder);  // the same, once that folder is known
inline void APP_SETUP() {}                  // for what an edition of the program has to add to that
// False: another one runs, and has come to the front. A developer may run several.
bool isTheOnlyCopy(const QString& prefix, QWidget& mainWindow);
void prepareConfiguration(const QString& word);
void useClassicControls();  // instead of those with a theme
void openLastFile(const QString& word);

// With ALL, every user may change what the others have made there. At the end of the program too, for
// what came in the meantime.
void shareSystemFolder();

// "Zorvane - Version 6.0 - March 5, 2012"
QString programCaption(const QString& name = core::Settings::gc_AppDesc,
                       const QString& version = core::Settings::gc_VerNum);

QString SPREADTEXT(const QString& lcText);  // "ABC" becomes "A B C "

// --- No screen calls this one; it belongs to the system and stays.

// For whoever changes to ALL: asks, and copies the files of his own folder into the common one.
void COPY_FROM_USER_FOLDER(const QString& lcUserFolder);

}  // namespace shell
