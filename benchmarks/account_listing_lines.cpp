#include "account_listing_lines.h"

#include <QAbstractItemView>

#include "classes/a_form.h"
#include "classes/desk.h"
#include "support/typist.h"

namespace bench {

namespace {

struct ListingTask {
    const char *name, *before, *counted;  // keys, as the Typist takes them
    int fewest, most;                     // accounts that are listed afterwards
};

const ListingTask ListingTasks[] = {
    {"account listing: sort by type", "{Alt+O}", "{Down}", 20'000, 20'000},
    {"account listing: sort by date", "{Alt+O}", "{End}", 20'000, 20'000},
    {"account listing: search a number", "1", "\r", 1'000, 19'999},
    {"account listing: search a name", "{Alt+Y}{Down}\tcash", "\r", 1, 19'999},
    {"account listing: search an amount", "{Alt+Y}{End}{Up}\t1", "\r", 1, 19'999},
};

void checkListed(const ListingTask& task) {
    const auto* grid = classes::Desk::desk().top()->findChild<QAbstractItemView*>("grdAccounts");
    const int rows = grid->model()->rowCount();
    if (rows < task.fewest || rows > task.most)
        throw std::runtime_error("it lists " + std::to_string(rows) + " accounts");
}

}  // namespace

std::vector<Line> accountListingLines(const BesideLedger& books) {
    const Work opening =
        books.atScreen("FILE_ACCOUNT_ADD_EDIT", [](Typist& typist) { typist.then(stopClock); });
    std::vector<Line> lines;
    for (const ListingTask& task : ListingTasks) {
        const auto steps = [&task](Typist& typist) {
            typist.types(task.before);
            typist.then(startClock);
            typist.types(task.counted);
            typist.then(stopClock);
            typist.then([&task] { checkListed(task); });
        };
        lines.push_back({task.name, 2, books.atScreen("FILE_ACCOUNT_LISTING", steps), opening});
    }
    return lines;
}

}  // namespace bench
