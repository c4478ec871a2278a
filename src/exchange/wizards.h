// What the wizards and dialogs of this room have in common.
#pragma once

#include <QGroupBox>

#include "classes/wizard.h"
#include "core/asking.h"
#include "core/numbered.h"

namespace exchange {

// The status panel is out of sight while this lives.
struct WithoutStatusPanel {
    WithoutStatusPanel() { core::asking().showStatusPanel(false); }
    ~WithoutStatusPanel() { core::asking().showStatusPanel(true); }
    WithoutStatusPanel(const WithoutStatusPanel&) = delete;
};

// Around what an unseen container holds: in other sizes its parts may grow by a pixel more than it does.
constexpr QMargins RoomToRound(0, 0, 1, 1);

// In all of them the last step does the work itself.
classes::WizardStep::Look stepLook(const char* name, const QString& caption,
                                   const QString& heading);

// The first one takes the room that is left.
QWidget* besideEachOther(std::initializer_list<QWidget*> parts);

// A frame with a title around parts that stand below each other.
QGroupBox* section(const QString& title, std::initializer_list<QWidget*> parts);

// A heading for each column, then the rows. Null leaves a place empty.
QWidget* inColumns(const QStringList& headings, const std::vector<std::vector<QWidget*>>& rows);

// A box for each book, of which those beyond the client's are disabled, and Select All.
struct BookChoice {
    QGroupBox* frame;
    core::Numbered<classes::a_checkbox*, 3> boxes;
};
BookChoice bookChoice(const QString& title, const QByteArray& boxName, const char* buttonName);

// Can a file be called what stands in this box? If not, says so and puts the cursor there.
bool acceptsFileName(classes::a_textbox& box);

// "TX - INCOME TAXES", of the selected client.
QString bookCaption(int book);

}  // namespace exchange
