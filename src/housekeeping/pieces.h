// What the screens of this room have in common: they explain much, and they replace client files.
#pragma once

#include <QString>
#include <initializer_list>

#include "classes/controls/paragraph.h"
#include "core/asking.h"
#include "tables/error.h"

class QGroupBox;

namespace housekeeping {

classes::a_label* inRed(classes::a_label* label);
// Below each other in a frame with a caption; and beside each other, the first one taking the room.
QGroupBox* framed(const QString& caption, std::initializer_list<QWidget*> parts);
QWidget* inOneLine(std::initializer_list<QWidget*> parts);
void placeBelow(classes::a_optiongroup& group, int option, QWidget* part);

// The folder that the person chooses takes the place of `folder`, which `box` shows. Once there is one, the
// cursor goes on to `next`.
void chooseFolderFor(classes::a_textbox& box, QString& folder, const QString& prompt,
                     const QString& start, QWidget* next);
// Says what is wrong and puts the cursor where it is mended. Answers false.
bool refuseAt(QWidget* control, const QString& title, const QString& text,
              core::Icon icon = core::Icon::Stop);

// The status panel makes room while one lives.
struct WithoutStatusPanel {
    WithoutStatusPanel();
    ~WithoutStatusPanel();
    WithoutStatusPanel(const WithoutStatusPanel&) = delete;
};

void tellNoBackup(const QString& why);

// The file that has refused, and why, for a message that has said what was not done.
QString reasonOf(const tables::TableError& error);
// That a client file was not replaced, and why; or that it may have been, which is taken note of.
void tellNotReplaced(const QString& stem, const QString& title, const QString& text,
                     const tables::TableError& error);

// After a restore or an UnArchive: the File Listing knows the new files, and so does the program where
// they are the selected client's. Files that only selecting can make fit for work are let go, which is told.
void takeNoteOfReplaced(const QString& stem, const QString& selectedBefore);
void selectNobody();

// A colleague has begun or left a year since the person saw the client in the one that was meant. What was not
// done: "reset".
void tellOtherYearEnd(const QDate& meant, const QString& done);

}  // namespace housekeeping
