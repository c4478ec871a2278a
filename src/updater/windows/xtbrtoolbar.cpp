#include "updater/windows/xtbrtoolbar.h"

#include <QApplication>

namespace updater {

xtbrtoolbar::xtbrtoolbar() : xtbr("Add\\Edit Tools") {
    add("cmdClose", "ae_quit", "Quit");
    add("cmdSave", "ae_save", "Save");
    add("cmdNew", "ae_add", "Add Record");
    add("cmdEdit", "ae_edit", "Edit Current Record");
    add("cmdDuplicate", "fl_save_as", "Duplicate Current Record");
    add("cmdPrint", "ae_print", "Print Current Record");
    addSeparator();
    add("cmdFirst", "pv_first", "First Record");
    add("cmdPrior", "ae_prior", "Previous Record");
    add("cmdNext", "ae_next", "Next Record");
    add("cmdLast", "pv_last", "Last Record");
    addSeparator();
    add("cmdCut", "ae_cut", "Cut");
    add("cmdCopy", "ae_copy", "Copy");
    add("cmdPaste", "ae_paste", "Paste");
    add("cmdUndo", "ae_undo", "Undo");
}

void xtbrtoolbar::Refresh(const QString& condition) {
    const bool hasRecord = current && current->hasRecord();
    enable({"cmdFirst", "cmdPrior"}, hasRecord && condition != "BOF");
    enable({"cmdNext", "cmdLast"}, hasRecord && condition != "EOF");
    const auto* form = dynamic_cast<xfrm*>(QApplication::activeWindow());
    if (form && form->property("lAllowEdits").isValid()) {
        enable({"cmdNew"}, form->property("lAllowNew").toBool());
        enable({"cmdSave"}, form->property("lAllowEdits").toBool());
    }
    enable({"cmdClose"}, form && form->Closable);
}

void xtbrtoolbar::add(const char* name, const QString& icon, const QString& tip) {
    auto* button = new xtstoolbarbutton;
    button->setObjectName(name);
    button->setIcon(picture(icon));
    button->setToolTip(tip);
    button->setFocusPolicy(Qt::NoFocus);
    addWidget(button);
}

void xtbrtoolbar::enable(std::initializer_list<const char*> names, bool isEnabled) {
    for (const char* name : names)
        findChild<QWidget*>(name)->setEnabled(isEnabled);
}

}  // namespace updater
