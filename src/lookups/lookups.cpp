#include "lookups/lookups.h"

#include "classes/lists/lookup.h"
#include "lookups/accounts.h"

namespace lookups {

using classes::LOOKUP;
using tables::RowList;

namespace {

std::unique_ptr<LOOKUP> make(const QString& caption, const RowList& LU_DATA,
                             std::vector<LookupColumn> columns, const QString& default_value) {
    auto lookup = std::make_unique<LOOKUP>(
        caption, std::make_unique<classes::ListRows>(LU_DATA, std::move(columns)));
    lookup->startWith(default_value);
    return lookup;
}

Choice pick(LOOKUP& lookup) {
    lookup.run();
    return {.lcNewValue1 = lookup.lcNewValue1,
            .lcNewValue2 = lookup.lcNewValue2,
            .row = lookup.record ? lookup.record - 1 : 0,
            .llNewAccountAdded = lookup.llNewAccountAdded};
}

}  // namespace

Choice LOOKUP_ONE_FIELD(const QString& caption, const RowList& LU_DATA, const LookupColumn& column,
                        const QString& default_value) {
    return pick(*make(caption, LU_DATA, {column}, default_value));
}

Choice LOOKUP_TWO_FIELDS(const QString& caption, const RowList& LU_DATA, const LookupColumn& first,
                         const LookupColumn& second, const QString& default_value) {
    return pick(*make(caption, LU_DATA, {first, second}, default_value));
}

Choice LOOKUP_TWO_FIELDS_WITH_NEW(const QString& caption, const RowList& LU_DATA,
                                  const LookupColumn& first, const LookupColumn& second,
                                  const QString& default_value) {
    const auto lookup = make(caption, LU_DATA, {first, second}, default_value);
    lookup->offerNew(addAccount);
    return pick(*lookup);
}

}  // namespace lookups
