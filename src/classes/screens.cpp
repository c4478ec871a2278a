#include "classes/screens.h"

#include "classes/templates/blank_form_data_entry_ok_cancel.h"
#include "classes/templates/blank_form_no_data.h"
#include "classes/templates/blank_form_wizard_pgf.h"
#include "classes/templates/blank_wizard_form.h"
#include "core/client/selected_client.h"

namespace classes {

namespace {

struct Named {
    QString name;
    Program program;
    Needs needs;
};

std::map<QString, Named>& named() {
    static std::map<QString, Named> all;
    return all;
}

QString latestResult;

}  // namespace

QString Arguments::needed(int place, const QString& what) const {
    if (value(place).trimmed().isEmpty())
        throw BadArguments(QString("Argument %1 is missing: ").arg(place + 1) + what + '.');
    return at(place);
}

bool Arguments::flag(int place) const {
    const QString word = value(place).trimmed().toUpper();
    if (word == "TRUE" || word == ".T.") return true;
    if (word == "FALSE" || word == ".F." || word.isEmpty()) return false;
    throw BadArguments(QString("Argument %1 must be .T. or .F.").arg(place + 1));
}

int Arguments::number(int place, int least, int most) const {
    if (value(place).trimmed().isEmpty()) return least;
    bool isNumber = false;
    const int given = at(place).toInt(&isNumber);
    if (isNumber && given >= least && given <= most) return given;
    throw BadArguments(
        QString("Argument %1 must be a number from %2 to %3.").arg(place + 1).arg(least).arg(most));
}

void nameScreen(const QString& name, MakeScreen make, Needs needs) {
    nameProgram(
        name, [make](const Arguments& arguments) { make(arguments)->run(); }, needs);
}

void nameProgram(const QString& name, Program program, Needs needs) {
    named()[name.toUpper()] = {name, std::move(program), needs};
}

void nameTemplates() {
    nameScreen("blank_form_data_entry_ok_cancel", [](const Arguments&) {
        return std::make_unique<blank_form_data_entry_ok_cancel>(
            core::selectedClient().gcFileSelected);
    });
    nameScreen<blank_form_no_data>("blank_form_no_data", Needs::Nothing);
    nameProgram("blank_form_wizard", [](const Arguments&) {
        NewJournal journal;
        tellResult(runJournalWizard(journal) ? journal.JCODE + " - " + journal.DESC : "Cancelled");
    });
    nameProgram(
        "blank_wizard_form",
        [](const Arguments&) {
            Span span;
            runSpanWizard(span);
        },
        Needs::Nothing);
    nameScreen("blank_form_wizard_pgf", [](const Arguments&) {
        return std::make_unique<blank_form_wizard_pgf>(NewJournal());
    });
}

void forgetNames() { named().clear(); }

bool isNamed(const QString& name) { return named().contains(name.toUpper()); }

bool needsClient(const QString& name) {
    return isNamed(name) && named().at(name.toUpper()).needs == Needs::Client;
}

QStringList allNames() {
    QStringList names;
    for (const auto& [key, one] : named())
        names += one.name;
    return names;
}

QString runNamed(const QString& name, const QStringList& arguments) {
    if (!isNamed(name)) throw BadArguments("There is no screen or program " + name + '.');
    latestResult.clear();
    named().at(name.toUpper()).program({arguments});
    return std::exchange(latestResult, {});
}

void tellResult(const QString& result) { latestResult = result; }

}  // namespace classes
