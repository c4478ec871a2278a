#include "classes/messages/windows.h"

#include <QApplication>
#include <QDir>
#include <QFileDialog>
#include <QHeaderView>
#include <QLineEdit>
#include <QListWidget>
#include <QMainWindow>
#include <QSplitter>

#include "classes/controls/a_textbox.h"
#include "classes/controls/entered_text.h"
#include "classes/messages/box.h"
#include "classes/messages/sounds.h"
#include "classes/printer_names.h"
#include "core/errors.h"
#include "platform/folders.h"

namespace classes {

using core::Button;

namespace {

// The last one is the answer when none is pressed.
std::vector<Button> buttonsOf(core::Buttons buttons) {
    switch (buttons) {
        case core::Buttons::OkCancel:
            return {Button::Ok, Button::Cancel};
        case core::Buttons::YesNo:
            return {Button::Yes, Button::No};
        case core::Buttons::YesNoCancel:
            return {Button::Yes, Button::No, Button::Cancel};
        case core::Buttons::Ok:
            break;
    }
    return {Button::Ok};
}

// Room for whole names and dates, where the chooser is not the system's.
void makeRoom(QFileDialog& chooser) {
    chooser.resize(820, 460);
    if (auto* sides = chooser.findChild<QSplitter*>()) sides->setSizes({140, 680});
    auto* columns = chooser.findChild<QHeaderView*>();
    if (!columns) return;
    columns->setStretchLastSection(false);
    columns->setSectionResizeMode(QHeaderView::ResizeToContents);
    columns->setSectionResizeMode(0, QHeaderView::Stretch);
}

// Some systems' choosers change the program's working folder.
class WorkingFolder {
   public:
    WorkingFolder() = default;
    ~WorkingFolder() { QDir::setCurrent(folder_); }
    WorkingFolder(const WorkingFolder&) = delete;
    WorkingFolder& operator=(const WorkingFolder&) = delete;

   private:
    const QString folder_ = QDir::currentPath();
};

QStringList nameFilters(const QList<core::FileQuestion::Filter>& filters) {
    QStringList names;
    for (const auto& filter : filters)
        names << filter.description + " (" + QString(filter.pattern).replace(';', ' ') + ")";
    return names;
}

}  // namespace

Windows::Windows(QMainWindow& main) : main_(main), notice_(main) { core::setAsking(this); }
Windows::~Windows() { core::setAsking(nullptr); }

QWidget* Windows::parent() const {
    if (QWidget* top = QApplication::activeModalWidget()) return top;
    return main_.isVisible() ? &main_ : nullptr;
}

bool Windows::accepted(QDialog& dialog) {
    if (hasEnded_) return false;
    // The file chooser leaves its list of proposals open, and Qt gives no window the keyboard below one.
    QObject::connect(&dialog, &QDialog::finished, &dialog, [] {
        if (QWidget* proposals = QApplication::activePopupWidget()) proposals->close();
    });
    const bool accepted = dialog.exec() == QDialog::Accepted;
    abandonWhenEnded();
    return accepted;
}

void Windows::abandonWhenEnded() const {
    if (hasEnded_) throw core::Abandoned();
}

void Windows::end() {
    hasEnded_ = true;
    notice_.stopWaiting();
    if (QWidget* open = QApplication::activeModalWidget()) open->close();
}

Button Windows::show(const core::Message& message) {
    Box box(parent(), {message.title, message.text, message.icon, buttonsOf(message.buttons)});
    if (message.preferred) box.prefer(*message.preferred);
    if (!hasEnded_) play(message.sound);
    accepted(box);
    // What is wrong is as a rule in the box with the cursor. Typing replaces it.
    auto* const wrong = qobject_cast<QLineEdit*>(main_.focusWidget());
    if (wrong && message.buttons == core::Buttons::Ok) wrong->selectAll();
    return box.pressed();
}

std::optional<QString> Windows::askText(const core::TextQuestion& question) {
    Box box(parent(), {.title = question.title,
                       .text = question.prompt,
                       .buttons = {Button::Ok, Button::Cancel}});
    auto* field = new a_textbox("txtAnswer");
    field->setText(question.text);
    field->setMinimumWidth(360);
    field->selectAll();
    box.addField(field);
    if (!accepted(box) || box.pressed() != Button::Ok) return {};
    return onOneLine(field->text());
}

QString Windows::chooseFile(const core::FileQuestion& question) {
    const bool saving = question.purpose == core::FileQuestion::For::Saving;
    const WorkingFolder kept;
    QFileDialog dialog(parent(), question.title, question.folder);
    dialog.setAcceptMode(saving ? QFileDialog::AcceptSave : QFileDialog::AcceptOpen);
    dialog.setFileMode(saving || question.anyName ? QFileDialog::AnyFile
                                                  : QFileDialog::ExistingFile);
    // Whether a file may be replaced is asked by those who know what is in it.
    dialog.setOption(QFileDialog::DontConfirmOverwrite);
    dialog.setOption(QFileDialog::HideNameFilterDetails);
    // The system's own chooser would refuse such names.
    dialog.setOption(QFileDialog::DontUseNativeDialog, question.anyName);
    if (!question.filters.isEmpty()) dialog.setNameFilters(nameFilters(question.filters));
    if (!question.prompt.isEmpty()) dialog.setLabelText(QFileDialog::FileName, question.prompt);
    if (!question.button.isEmpty()) dialog.setLabelText(QFileDialog::Accept, question.button);
    makeRoom(dialog);
    if (!accepted(dialog)) return {};
    return QDir::toNativeSeparators(dialog.selectedFiles().value(0));
}

QString Windows::chooseFolder(const core::FolderQuestion& question) {
    const WorkingFolder kept;
    QFileDialog dialog(parent(), question.title, question.folder);
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    if (!question.prompt.isEmpty()) dialog.setLabelText(QFileDialog::FileName, question.prompt);
    makeRoom(dialog);
    if (!accepted(dialog)) return {};
    return platform::withSeparator(QDir::toNativeSeparators(dialog.selectedFiles().value(0)));
}

QString Windows::choosePrinter(const QString& current) {
    const QStringList printers = installedPrinters();
    if (printers.isEmpty()) {
        tell("SELECT PRINTER", "No printer is installed on this computer.");
        return {};
    }
    Box box(parent(), {.title = "Select Printer",
                       .text = "Printers on this computer:",
                       .buttons = {Button::Ok, Button::Cancel}});
    auto* list = new QListWidget(&box);
    list->setObjectName("lstPrinters");
    list->addItems(printers);
    list->setCurrentRow(std::max(0, int(printers.indexOf(current))));
    list->setMinimumWidth(360);
    QObject::connect(list, &QListWidget::itemDoubleClicked, &box, [&] { box.press(Button::Ok); });
    box.addField(list);
    if (!accepted(box) || box.pressed() != Button::Ok) return {};
    return list->currentItem()->text();
}

void Windows::notice(const QString& text, core::Asking::Notice kind) { notice_.say(text, kind); }
void Windows::clearNotice() { notice_.hide(); }
void Windows::noticeAndWait(const QString& text, std::optional<std::chrono::seconds> time) {
    if (hasEnded_) return;
    notice_.sayAndWait(text, time);
    abandonWhenEnded();
}

}  // namespace classes
