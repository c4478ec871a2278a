#include "core/configuration/pending_configuration.h"

#include "core/asking.h"
#include "core/configuration/configuration.h"
#include "core/stored_paths.h"
#include "core/trouble.h"
#include "tables/unit.h"

namespace core {

using tables::Field;
using tables::Record;
using tables::TableError;
using tables::Trouble;
using tables::Value;

PendingConfiguration::PendingConfiguration()
    : CONFIG(openConfiguration()), stored_(configurationIn(CONFIG)) {}

Value PendingConfiguration::value(const QByteArray& field) const {
    if (const auto change = changes_.find(field); change != changes_.end()) return change->second;
    const Field* known = CONFIG.findField(field);
    return known ? stored_.readableValue(*known) : Value();
}

QString PendingConfiguration::text(const QByteArray& field) const {
    const Value held = value(field);
    const auto* text = std::get_if<QString>(&held);
    return text ? text->trimmed() : QString();
}

void PendingConfiguration::set(const QByteArray& field, const Value& value) {
    changes_[field] = value;
}

void PendingConfiguration::drop() {
    stored_ = configurationIn(CONFIG);
    changes_.clear();
}

QString PendingConfiguration::whyRefused(const QByteArray& field, const Value& value) const {
    try {
        CONFIG.newRecord().set(CONFIG.field(field), value);
        return {};
    } catch (const TableError& error) {
        const auto* text = std::get_if<QString>(&value);
        if (!text || error.trouble != Trouble::DoesNotFit)
            return "This setting can not be saved.\n\n" + error.detail;
        const bool isTooLong = CONFIG.layout().codePage().has(*text);
        return pathFromStored(*text) +
               (isTooLong ? "\n\nis too long to be saved in the configuration."
                          : "\n\nhas characters that can not be saved in the configuration.");
    }
}

Record PendingConfiguration::record() const {
    Record record = stored_;
    for (const auto& [field, value] : changes_)
        record.set(CONFIG.field(field), value);
    return record;
}

void PendingConfiguration::write() const {
    if (CONFIG.isReadOnly())
        throw TableError(Trouble::Denied, CONFIG.path(), "you have no right to change this file");
    // No question about a busy file: a No would close the screen, with all that is entered there.
    const tables::NoQuestions meanwhile;
    const tables::Written written = tables::Unit::run(CONFIG, [&](tables::Unit& unit) {
        for (const auto& [field, value] : changes_)
            unit.put(CONFIG, stored_.number(), CONFIG.field(field), value);
    });
    if (written != tables::Written::Done)
        throw TableError(Trouble::InUse, CONFIG.path(), "another user is changing this file");
}

bool PendingConfiguration::store() {
    const auto refuse = [](const QString& why) {
        asking().tell("UNABLE TO SAVE!", why, Icon::Stop);
        return false;
    };
    for (const auto& [field, value] : changes_)
        if (const QString why = whyRefused(field, value); !why.isEmpty()) return refuse(why);
    try {
        if (!changes_.empty()) write();  // to look at it needs no right to write
    } catch (const TableError& error) {
        if (error.mayBeWritten()) {
            tellTrouble(error);
            return false;
        }
        return refuse("The configuration could not be saved, and stays as it was:\n\n" +
                      CONFIG.path() + "\n( " + error.detail + " )");
    }
    drop();
    return true;
}

}  // namespace core
