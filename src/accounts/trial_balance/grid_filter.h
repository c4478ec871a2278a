// Which accounts the Visual Trial Balance lists while its filter is on, and the file in which a client
// keeps that filter for everybody who opens him (.VTB).
#pragma once

#include <optional>

#include "tables/order.h"

namespace accounts {

struct GridFilter {
    // Places in the list "Filter by"; the ten sets of group codes follow.
    enum { ByName = 1, ByType = 2, Kinds = 12 };
    int VTB_FIELD = ByName;
    QString VTB_VALUE = {};  // a part of the name, a type, or a code; empty: no account

    int set() const { return VTB_FIELD - ByType; }
    tables::Filter on(const tables::Table& COA) const;
    friend bool operator==(const GridFilter&, const GridFilter&) = default;
};

// Nothing, too, when the file is damaged or names a type or code that is gone.
std::optional<GridFilter> savedFilter(const QString& stem);
void saveFilter(const QString& stem,
                const std::optional<GridFilter>& filter);  // nothing: erases it

QStringList codesToFilterBy(const QString& stem, int set);  // the registered ones, ascending

}  // namespace accounts
