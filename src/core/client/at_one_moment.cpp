#include "core/client/at_one_moment.h"

#include "core/client/client_tables.h"
#include "core/client/follow_profile.h"
#include "tables/units/undo.h"

namespace core {

void readAtOneMoment(const QString& stem, const std::function<void()>& read) {
    const tables::TableSet set = tables::setOf(memberPath(stem, Member::COA));
    if (tables::SetLock::isHeldHere(set)) return read();
    tables::retrying([&] {
        const tables::NoQuestions noQuestions;
        const tables::SetLock lock = tables::lockSet(set);
        requireProfile(stem, {.year = true});
        read();
    });
}

}  // namespace core
