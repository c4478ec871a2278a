#include "tables/doubt.h"

#include <map>

#include "tables/set_lock.h"
#include "tables/table.h"
#include "tables/units/side_file.h"
#include "tables/units/undo.h"

namespace tables {

namespace {

std::map<QString, std::shared_ptr<Doubt>>& openDoubts() {
    static std::map<QString, std::shared_ptr<Doubt>> bySideFile;
    return bySideFile;
}

TableError notKnown(const TableSet& set, const QString& why) {
    return TableError(Trouble::InDoubt, set.owner,
                      "it is not known whether the changes were saved: " + why);
}

}  // namespace

Doubt::Doubt(const TableSet& set, const Note& note) : set_(set) {
    for (const Note::Table& table : note.tables) {
        Traces& traces = traces_.emplace_back(Traces{table.path, {}, {}});
        const auto length = std::size_t(table.recordLength);
        RecordNumber number = table.count;
        for (std::size_t at = 0; at < table.appended.size(); at += length) {
            const std::string record(table.appended.substr(at, length));
            ++number;
            if (record[0] != '*')
                traces.appended.push_back({number, 0, record, '*' + record.substr(1)});
        }
        for (const Note::Value& value : table.values)
            if (value.before != value.after)
                traces.changed.push_back(
                    {value.number, std::size_t(table.fields[std::size_t(value.field)].offset),
                     std::string(value.after), std::string(value.before)});
    }
}

std::shared_ptr<Doubt> Doubt::about(const QString& table) {
    const auto found = openDoubts().find(setOf(table).sideFile);
    return found == openDoubts().end() ? nullptr : found->second;
}

// Nothing when none of these traces is there, neither as written nor as undone.
std::optional<Doubt::Outcome> Doubt::lookAt(std::vector<Trace> Traces::*kind) const {
    bool isWritten = false, isUndone = false;
    for (const Traces& traces : traces_) {
        const auto file = TableFile::open(traces.table, {.ask = false, .withIndex = false}, false);
        const RecordNumber count = file->count();
        Record record;
        for (const Trace& trace : traces.*kind) {
            if (trace.number > count) return Outcome::NotWritten;
            file->read(trace.number, record);
            const std::string& bytes = record.bytes();
            if (trace.offset + trace.written.size() > bytes.size()) return Outcome::Unknown;
            isWritten |= bytes.compare(trace.offset, trace.written.size(), trace.written) == 0;
            isUndone |= bytes.compare(trace.offset, trace.undone.size(), trace.undone) == 0;
        }
    }
    if (isWritten == isUndone) return isWritten ? std::optional(Outcome::Unknown) : std::nullopt;
    return isWritten ? Outcome::Written : Outcome::NotWritten;
}

Doubt::Outcome Doubt::findOut() {
    if (outcome_) return *outcome_;
    try {
        const SetLock lock = lockSet(set_);
        // New records tell best: a balance may have come to the same amount in another way.
        outcome_ = lookAt(&Traces::appended);
        if (!outcome_) outcome_ = lookAt(&Traces::changed).value_or(Outcome::Unknown);
    } catch (const TableError& error) {
        throw notKnown(set_, error.detail);
    }
    if (outcome_ != Outcome::Unknown) forget(set_.sideFile);
    return *outcome_;
}

void Doubt::raise(const TableSet& set, const Note& note, const QString& why) {
    openDoubts()[set.sideFile] = std::make_shared<Doubt>(set, note);
    throw notKnown(set, why);
}

void Doubt::settle(const TableSet& set) {
    const auto found = openDoubts().find(set.sideFile);
    if (found == openDoubts().end()) return;
    const std::shared_ptr<Doubt> doubt = found->second;
    const Outcome outcome = doubt->findOut();
    forget(set.sideFile);
    if (outcome == Outcome::Unknown) throw notKnown(set, "others have written there since");
    if (outcome == Outcome::Written)
        throw TableError(Trouble::WrittenAfterAll, set.owner,
                         "the changes that were in doubt have been saved after all");
}

void Doubt::forget(const QString& sideFile) { openDoubts().erase(sideFile); }

}  // namespace tables
