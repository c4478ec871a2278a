// Which accounts a screen lists to be marked. Whatever is typed or picked is compared as a value.
#pragma once

#include "tables/order.h"

namespace classification {

// The name contains the keyword, in whatever letters; an empty one is in every name.
tables::Filter hasKeyword(const tables::Table& COA, const QString& keyword);

struct AccountFilter {
    // In the order of their lists.
    enum class Field { Number, Name, Type, GroupCode };
    enum class Operator { Equal, Greater, Less, Contains };

    Field field = Field::Number;
    // A beginning satisfies it. Letter case counts, but not in numbers.
    Operator comparison = Operator::Equal;
    QString value = {};

    friend bool operator==(const AccountFilter&, const AccountFilter&) = default;
    tables::Filter on(const tables::Table& COA, int set) const;
};

// The codes that accounts carry in a set, in the order of the first account with each.
QStringList primaryGroups(const tables::Table& COA, int set);

}  // namespace classification
