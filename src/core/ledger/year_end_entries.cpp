#include "core/ledger/year_end_entries.h"

#include "core/asking.h"
#include "core/dates.h"
#include "core/ledger/entry.h"
#include "tables/cursor.h"

namespace core {

namespace {

int entriesOutside(const Period& year, const tables::Table& headers) {
    const tables::Field& DATE = headers.field("DATE");
    int count = 0;
    for (tables::Cursor header(headers); header.next();)
        if (!year.holds(header.date(DATE))) ++count;
    return count;
}

}  // namespace

bool agreeToYearEnd(const QString& stem, const QDate& YR_END) {
    const Period year{firstDayOfYear(YR_END), YR_END};
    const int cash = entriesOutside(year, openMember(stem, Member::CTH)),
              journal = entriesOutside(year, openMember(stem, Member::JTH));
    return cash + journal == 0 ||
           asking().agree(
               "ENTRIES OUTSIDE OF THE YEAR!",
               QString("The following entries would lie outside of the year ( %1 ):\n\n"
                       "Cash transactions:  %2\nJournal entries:  %3\n\n"
                       "Reports by date leave them out, but they still count in the account "
                       "balances.\n\nDo you wish to save this year-end?")
                   .arg(year.text(4))
                   .arg(cash)
                   .arg(journal),
               Button::No);
}

}  // namespace core
