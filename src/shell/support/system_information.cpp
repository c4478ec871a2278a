#include "shell/support/system_information.h"

#include <QDir>
#include <QKeyEvent>
#include <QStatusBar>

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/own_window.h"
#include "core/amount_text.h"
#include "core/configuration/settings.h"
#include "core/progress_note.h"
#include "platform/desktop.h"
#include "platform/folders.h"
#include "platform/system_name.h"
#include "printing/printers.h"
#include "printing/report_form.h"
#include "shell/fileselected.h"
#include "shell/main_window.h"
#include "shell/splash_screen.h"
#include "shell/support/support_console.h"

namespace shell {

using namespace classes;
using core::asking;

namespace {

tables::RowList systemFacts() {
    const QString folder = QDir::toNativeSeparators(QDir::currentPath());
    const auto bytes = [](qint64 count) { return core::numberText({count, 0}) + " bytes"; };
    tables::RowList facts("CAPTION C(25), VALUE C(80), CONTROL C(20)");
    const auto add = [&](const QString& control, const QString& caption, const QString& value) {
        facts.add(caption, value, control);
    };
    add("txtOS", "Operating System", platform::CONV_OS() + ' ' + platform::servicePack());
    add("txtProcessor", "Processor", platform::processor());
    add("txtDrive", "Current Drive", platform::currentDrive());
    add("txtDirectory", "Current Directory", folder);
    add("txtDriveSize", "Current Drive Size", bytes(platform::driveSize(folder)));
    add("txtFreeSpace", "Unused Disk Space", bytes(platform::freeSpace(folder)));
    add("txtSystemTemp", "System Temp Folder", platform::systemTempFolder());
    add("txtPrinter", "Default Window's Printer", printing::printers().defaultPrinter());
    add("edtPath", "Path", platform::searchPath());
    add("txtTempDir", "Program Temp Folder", core::settings().gcTempDir);
    add("txtSysFiles", "System Files Folder", core::settings().gcSysFiles);
    return facts;
}

QWidget* boxForFact(const QByteArray& name, const QString& value) {
    QWidget* box = name.startsWith("edt") ? static_cast<QWidget*>(makeLongDisplay(name, value))
                                          : makeWideDisplay(name, value);
    box->setMinimumWidth(box->fontMetrics().averageCharWidth() * 90);
    return box;
}

}  // namespace

SYSTEM_INFO::SYSTEM_INFO() : a_form("SYSTEM_INFO", "System Information"), facts_(systemFacts()) {
    hasCloseBox = false;
    auto* fields = new Fields;
    for (const tables::RowList::Row& fact : facts_)
        fields->add(fact.text("CAPTION"),
                    boxForFact(fact.text("CONTROL").toLatin1(), fact.text("VALUE")));
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(makeHeading("System Information"));
    lines->addLayout(fields);
    lines->addLayout(new Buttons({makeButton("cmdPrint", "&Print", [this] { print(); }),
                                  makeButton("cmdClose", "&Close", [this] { QueryUnload(); })}));
}

void SYSTEM_INFO::shown() { findChild<QWidget*>("cmdClose")->setFocus(); }

void SYSTEM_INFO::QueryUnload() {
    if (const MainWindow* main = MainWindow::ifAny(); main && main->panel())
        main->panel()->update_version_info();
    release();
}

// The function keys are its own, whatever they mean elsewhere.
bool SYSTEM_INFO::event(QEvent* event) {
    if (event->type() != QEvent::ShortcutOverride) return a_form::event(event);
    const int key = static_cast<QKeyEvent*>(event)->key();
    event->setAccepted(key >= Qt::Key_F1 && key <= Qt::Key_F12);
    return event->isAccepted();
}

void SYSTEM_INFO::keyPressEvent(QKeyEvent* event) {
    const QKeyCombination key = event->keyCombination();
    if (key == QKeyCombination(Qt::Key_F3))
        asking().tell(
            "SPECIAL OPTIONS!",
            "The following options are available from this screen:\n\nF4 - Special support "
            "services.\n\nF5 - Turn Status Bar ON / OFF.\n\nF6 - Display Splash Screen",
            core::Icon::Information);
    else if (key == (Qt::CTRL | Qt::Key_F4))
        platform::desktop().showFolder(core::settings().gcSysFiles);
    else if (key == QKeyCombination(Qt::Key_F4))
        runConsole();
    else if (key == QKeyCombination(Qt::Key_F5))
        switchStatusBar();
    else if (key == QKeyCombination(Qt::Key_F6))
        showSplash();
    else
        a_form::keyPressEvent(event);
}

void SYSTEM_INFO::print() {
    const Hidden hidden(*this);
    report_writer::Values values;
    values.set("lcRptTitle", QString("System Information - " + core::Settings::gc_AppDesc));
    printing::REPORT_FORM("SYSTEM_INFORMATION", facts_, values, "V", "System Information");
}

void SYSTEM_INFO::runConsole() {
    const Hidden hidden(*this);
    SupportConsole().run();
}

void SYSTEM_INFO::switchStatusBar() {
    auto& main = dynamic_cast<QMainWindow&>(*window());
    const auto* bar = main.findChild<QStatusBar*>(QString(), Qt::FindDirectChildrenOnly);
    const bool isWanted = !bar || bar->isHidden();
    main.statusBar()->setVisible(isWanted);
    asking().noticeAndWait(isWanted
                               ? "Status bar has been turned ON!  Press any key to continue."
                               : "Status bar has been turned OFF!  Press any key to continue.");
}

void SYSTEM_INFO::showSplash() {
    const Hidden hidden(*this);
    const core::ProgressNote note(" PRESS ANY KEY TO REMOVE SPLASH SCREEN ");
    SHOW_SPLASH_SCREEN("HOLD");
    abandonIfEnded();
}

}  // namespace shell
