#include "statements/financial/remembered_choices.h"

#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "tables/error.h"
#include "tables/unit.h"

namespace statements {

RememberedChoices::RememberedChoices(const QString& stem)
    : stem_(stem), profile_(core::profileOf(stem)) {}

int RememberedChoices::number(const char* field, int most, int usual) const {
    const tables::Field& stored = profile_.layout().field(field);
    const std::int64_t number = profile_.isReadable(stored) ? profile_.integer(stored) : 0;
    return number >= 1 && number <= most ? int(number) : usual;
}

int RememberedChoices::groupSet() const {
    const tables::Field& FS_GRPCODE = profile_.layout().field("FS_GRPCODE");
    const bool isTenth = profile_.isReadable(FS_GRPCODE) && !profile_.isBlank(FS_GRPCODE) &&
                         profile_.integer(FS_GRPCODE) == 0;
    return isTenth ? 10 : number("FS_GRPCODE", 9);
}

void RememberedChoices::rememberGroupSet(int set) const {
    remember("FS_GRPCODE", tables::valueOf(set % 10));
}

QString RememberedChoices::text(const char* field, const QString& usual) const {
    const QString stored = profile_.text(profile_.layout().field(field));
    return stored.isEmpty() ? usual : stored;
}

void RememberedChoices::remember(const char* field, const tables::Value& value) const {
    const tables::NoQuestions quietly;
    try {
        const tables::Table COPRO = core::openMember(stem_, core::Member::COPRO);
        const tables::Record before = COPRO.record(profile_.number());
        tables::Record after = before;
        after.set(COPRO.field(field), value);
        if (sameValue(before, after, COPRO.field(field))) return;
        tables::Unit::run(
            COPRO,
            [&](tables::Unit& unit) {
                unit.put(COPRO, before.number(), COPRO.field(field), value);
            },
            tables::Flush::Later);
    } catch (const tables::TableError&) {
        // The choice holds for this screen all the same.
    }
}

}  // namespace statements
