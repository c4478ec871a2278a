// What the updater and the program know of each other. All of it lies in the program folder, since others
// may be able to write the system folder.
#pragma once

#include <QString>
#include <memory>

#include "tables/file.h"

namespace core {

// Held by the one updater that works on a program folder. It ends with his process, however that ends.
class UpdateLock {
   public:
    explicit UpdateLock(const QString& programFolder);  // throws InUse, or Denied
    ~UpdateLock();

    static bool isHeld(const QString& programFolder);

   private:
    std::unique_ptr<tables::File> file_;
};

// The sub-folder in which the new files wait, and the note in it that lists them while they are exchanged.
// It has the second name once the exchange is being undone.
inline const QString UpdateFolder = ".update";
inline const QString NoteToFinish = UpdateFolder + "/finish", NoteToUndo = UpdateFolder + "/undo";
bool isUpdateCutShort(const QString& programFolder);

// In the place of the updater's first argument: it only finishes or undoes such an exchange. Behind it
// stands what it starts afterwards: a file of the program folder, and its arguments.
inline const QString FinishOnly = "--finish";

}  // namespace core
