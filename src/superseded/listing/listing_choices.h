// How the account listing sorts and searches the chart, and the file .LST in which a client's choices are
// kept. What is sought is a value, which is only ever compared.
#pragma once

#include <optional>

#include "tables/order.h"

namespace superseded {

struct ListingChoices {
    // As the listing's lists number them. The ten sets of group codes are the sorts 3 to 12.
    enum Sort { ByNumber = 1, ByType = 2, BySetup = 13 };
    enum Search {
        SameAsSort = 1,
        Name,
        BeginningEqual,
        BeginningLess,
        BeginningGreater,
        AdjustedEqual,
        AdjustedLess,
        AdjustedGreater,
        WithEntries
    };
    enum Comparison { Includes = 1, BeginsWith = 2 };

    int gnAL_SortBy = ByNumber;
    int gnAL_FilterBy = SameAsSort;
    int gnAL_Book = 1;
    int gnAL_FilterType = Includes;

    // gcAL_Filter is the one of these that the search needs. An empty one, or 0, finds every account.
    QString text = {};
    tables::Money amount = {};
    QDate date = {};
    enum class Sought { Text, Amount, Date, Nothing };
    Sought sought() const;

    int groupSet() const;          // that sorts the list; 0: none does
    QByteArray sortField() const;  // ACNO, ACTYPE, G1 ... G10 or SETUP

    tables::Filter filter(const tables::Table& COA) const;  // null: all accounts
    tables::Order::Key listingOrder(const tables::Table& COA) const;
    // That of the account screen, to which letter case means nothing and sub-groups count.
    tables::Order::Key screenOrder(const tables::Table& COA) const;

    friend bool operator==(const ListingChoices&, const ListingChoices&) = default;
};

// Nothing when none are saved, or the file can't be read. A value that makes no sense gets its default.
std::optional<ListingChoices> savedChoices(const QString& stem, int bookCount);
// Without choices the file says that none are saved. Throws TableError.
void saveChoices(const QString& stem, const std::optional<ListingChoices>& choices,
                 int gnAL_LastAcct);
void eraseChoices(const QString& stem);

}  // namespace superseded
