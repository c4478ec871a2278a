#include "classes/screens.h"

#include "classes/blank_form_data_entry_add_edit.h"
#include "classes/blank_form_data_entry_ok_cancel.h"
#include "classes/blank_form_data_entry_w_grid.h"
#include "classes/blank_form_no_data.h"
#include "classes/blank_form_wizard_pgf.h"
#include "classes/windows.h"
#include "core/selected_client.h"

namespace classes {

namespace {

std::map<QString, MakeScreen>& screens() {
    static std::map<QString, MakeScreen> named;
    return named;
}

std::map<QString, Program>& programs() {
    static std::map<QString, Program> named;
    return named;
}

}  // namespace

void nameScreen(const QString& name, MakeScreen make) {
    screens()[name.toUpper()] = std::move(make);
}

void nameTemplates() {
    const auto stem = [] { return core::selectedClient().gcFileSelected; };
    nameScreen("blank_form_data_entry_w_grid", [=](const QStringList& arguments) {
        return std::make_unique<blank_form_data_entry_w_grid>(stem(), arguments.value(0));
    });
    nameScreen("blank_form_data_entry_add_edit", [=](const QStringList&) {
        return std::make_unique<blank_form_data_entry_add_edit>(stem());
    });
    nameScreen("blank_form_data_entry_ok_cancel", [=](const QStringList&) {
        return std::make_unique<blank_form_data_entry_ok_cancel>(stem());
    });
    nameScreen("blank_form_no_data",
               [](const QStringList&) { return std::make_unique<blank_form_no_data>(); });
    nameScreen("blank_form_wizard_pgf", [](const QStringList&) {
        return std::make_unique<blank_form_wizard_pgf>(NewJournal());
    });
}

bool hasScreen(const QString& name) { return screens().contains(name.toUpper()); }

QVariant runScreen(const QString& name, const QStringList& arguments) {
    const auto found = screens().find(name.toUpper());
    if (found == screens().end()) {
        tellMissing(name);
        return {};
    }
    const std::unique_ptr<a_form> screen = found->second(arguments);
    screen->run();
    return screen->answer();
}

void nameProgram(const QString& name, Program program) {
    programs()[name.toUpper()] = std::move(program);
}

void runProgram(const QString& name, const QStringList& arguments) {
    const auto found = programs().find(name.toUpper());
    if (found == programs().end()) return tellMissing(name);
    found->second(arguments);
}

}  // namespace classes
