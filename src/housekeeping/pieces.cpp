#include "housekeeping/pieces.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QRegularExpression>

#include "classes/look.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_files.h"
#include "core/client/conversion.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/trouble.h"

namespace housekeeping {

using namespace classes;

namespace {

constexpr int BelowAnOption = 22;  // the indent

}  // namespace

a_label* inRed(a_label* label) {
    QPalette colours = label->palette();
    colours.setColor(QPalette::WindowText, look::Red);
    label->setPalette(colours);
    return label;
}

QGroupBox* framed(const QString& caption, std::initializer_list<QWidget*> parts) {
    auto* frame = new QGroupBox(caption);
    auto* lines = new QVBoxLayout(frame);
    for (QWidget* part : parts)
        lines->addWidget(part);
    return frame;
}

QWidget* inOneLine(std::initializer_list<QWidget*> parts) {
    auto* line = new a_container("");
    auto* places = new QHBoxLayout(line);
    places->setContentsMargins(0, 0, 0, 0);
    places->setSpacing(look::SmallGap);
    for (QWidget* part : parts)
        places->addWidget(part);
    if (!(places->expandingDirections() & Qt::Horizontal)) places->addStretch();
    return line;
}

void placeBelow(a_optiongroup& group, int option, QWidget* part) {
    auto* lines = static_cast<QBoxLayout*>(group.layout());
    auto* indented = new QHBoxLayout;
    indented->addSpacing(BelowAnOption);
    indented->addWidget(part);
    lines->insertLayout(lines->indexOf(group.option(option)) + 1, indented);
}

void chooseFolderFor(a_textbox& box, QString& folder, const QString& prompt, const QString& start,
                     QWidget* next) {
    const QString chosen = core::asking().chooseFolder({.title = prompt, .folder = start});
    if (!chosen.isEmpty()) box.setText(folder = chosen);
    if (!folder.isEmpty()) next->setFocus();
}

bool refuseAt(QWidget* control, const QString& title, const QString& text, core::Icon icon) {
    core::asking().tell(title, text, icon);
    control->setFocus();
    return false;
}

WithoutStatusPanel::WithoutStatusPanel() { core::asking().showStatusPanel(false); }
WithoutStatusPanel::~WithoutStatusPanel() { core::asking().showStatusPanel(true); }

void tellNoBackup(const QString& why) {
    core::asking().tell("NO BACKUP WAS MADE!", "No backup was made!\n\n" + why, core::Icon::Stop);
}

QString reasonOf(const tables::TableError& error) {
    // What is written beside its place has a name of its own until it is there.
    static const QRegularExpression aside(R"((?<=[\\/])(\.~)+)");
    return QString(error.file).remove(aside) + "\n( " + error.detail + " )";
}

void tellNotReplaced(const QString& stem, const QString& title, const QString& text,
                     const tables::TableError& error) {
    if (!error.mayBeWritten())
        return core::asking().tell(title, text + "\n\n" + reasonOf(error), core::Icon::Stop);
    core::tellTrouble(error);
    takeNoteOfReplaced(stem, QString(core::selectedClient().gcFileSelected));
}

void selectNobody() {
    core::selectedClient().glFileSelected = false;
    core::selectedClient().gcFileSelected.clear();
}

void takeNoteOfReplaced(const QString& stem, const QString& selectedBefore) {
    clientfiles::readAgain(stem);
    if (selectedBefore.isEmpty() || !core::isSameClientFile(stem, selectedBefore)) return;
    core::loadProfileOf(stem);
    // An archive may lack indexes, which are built here.
    if (core::isSelected(stem) && core::ALL_FILES_PRESENT(selectedBefore) &&
        core::CORRECT_VERSION(selectedBefore))
        return;
    selectNobody();
    core::asking().tell("NO FILE IS SELECTED NOW!",
                        "The file " + stem +
                            " has to be checked or converted before it can be used.  Please open "
                            "this client again.",
                        core::Icon::Information);
}

void tellOtherYearEnd(const QDate& meant, const QString& done) {
    core::asking().tell(
        "THE YEAR-END HAS CHANGED!",
        "The year-end of this file is " + core::SayDate(core::selectedClient().gdYr_End, 9) +
            " now, and no longer " + core::SayDate(meant, 9) + ".  It may have been " + done +
            " already; it was NOT " + done + " once more.",
        core::Icon::Stop);
}

}  // namespace housekeeping
