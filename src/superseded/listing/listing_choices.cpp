#include "superseded/listing/listing_choices.h"

#include "accounts/account_sort.h"
#include "accounts/group_codes.h"
#include "classification/assign/account_filter.h"
#include "core/accounts.h"
#include "core/book_fields.h"
#include "tables/error.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace superseded {

using tables::Field;
using tables::Filter;
using tables::Order;
using tables::Record;
using tables::Table;
using Sought = ListingChoices::Sought;

namespace {

QString fileOfChoices(const QString& stem) { return tables::actualPath(stem + ".LST"); }

// By the characters as they are stored; dates stand there with the year first.
Order::Key byFields(const Field& first, const Field& second, bool inCapitals = false) {
    return [first, second, inCapitals](const Record& account) {
        std::string both(account.stored(first));
        both.resize(std::size_t(first.width), ' ');
        both += account.stored(second);
        const QString key = QString::fromLatin1(both.data(), qsizetype(both.size()));
        return tables::Value(inCapitals ? core::accountKey(key) : key);
    };
}

// A name that ends before the text does is found as well.
Filter nameAgrees(const Field& ACNA, const QString& text) {
    return [ACNA, text](const Record& account) {
        const QString name = account.text(ACNA).trimmed();
        return name.startsWith(text, Qt::CaseInsensitive) ||
               text.startsWith(name, Qt::CaseInsensitive);
    };
}

Filter textFilter(const ListingChoices& choices, const Table& COA) {
    const QString text = choices.text.trimmed();
    if (text.isEmpty()) return {};
    const bool isName = choices.gnAL_FilterBy == ListingChoices::Name,
               isBeginning = choices.gnAL_FilterType == ListingChoices::BeginsWith;
    const Field& field = COA.field(isName ? "ACNA" : choices.sortField());
    if (field.name == "ACNO") {
        using Numbers = classification::AccountFilter;
        return Numbers{Numbers::Field::Number,
                       isBeginning ? Numbers::Operator::Equal : Numbers::Operator::Contains, text}
            .on(COA, 1);
    }
    if (!isBeginning) return tables::textContains(field, text, Qt::CaseInsensitive);
    return isName ? nameAgrees(field, text) : tables::textBegins(field, text, Qt::CaseInsensitive);
}

Filter amountFilter(const ListingChoices& choices, const core::BookFields& book) {
    if (choices.amount.isZero()) return {};
    const std::array comparisons = {tables::isEqual, tables::isLess, tables::isGreater};
    const auto place = std::size_t(choices.gnAL_FilterBy - ListingChoices::BeginningEqual);
    return comparisons[place % comparisons.size()](place < comparisons.size() ? book.BB : book.EB,
                                                   tables::valueOf(choices.amount));
}

}  // namespace

Sought ListingChoices::sought() const {
    if (gnAL_FilterBy == WithEntries) return Sought::Nothing;
    if (gnAL_FilterBy >= BeginningEqual) return Sought::Amount;
    return gnAL_FilterBy == SameAsSort && gnAL_SortBy == BySetup ? Sought::Date : Sought::Text;
}

int ListingChoices::groupSet() const {
    return gnAL_SortBy > ByType && gnAL_SortBy < BySetup ? gnAL_SortBy - ByType : 0;
}

QByteArray ListingChoices::sortField() const {
    if (groupSet()) return accounts::groupOf(groupSet());
    return gnAL_SortBy == ByNumber ? "ACNO" : gnAL_SortBy == ByType ? "ACTYPE" : "SETUP";
}

Filter ListingChoices::filter(const Table& COA) const {
    const core::BookFields book(COA, gnAL_Book);
    switch (sought()) {
        case Sought::Text:
            return textFilter(*this, COA);
        case Sought::Amount:
            return amountFilter(*this, book);
        case Sought::Date:
            return date.isValid() ? tables::isEqual(COA.field("SETUP"), date) : Filter();
        case Sought::Nothing:
            break;
    }
    return tables::isNot(tables::isEqual(book.JE, tables::valueOf(tables::Money())));
}

Order::Key ListingChoices::listingOrder(const Table& COA) const {
    return byFields(COA.field(sortField()), COA.field(gnAL_SortBy == ByNumber ? "ACNA" : "ACNO"),
                    groupSet() != 0);
}

Order::Key ListingChoices::screenOrder(const Table& COA) const {
    if (gnAL_SortBy == ByNumber) return accounts::AccountSort().key(COA);
    if (groupSet()) return accounts::AccountSort::ofGroups(groupSet()).key(COA);
    return byFields(COA.field(sortField()), COA.field("ACNO"), true);
}

// --- The file

std::optional<ListingChoices> savedChoices(const QString& stem, int bookCount) {
    tables::MemoryFile file;
    try {
        file = tables::MemoryFile::read(fileOfChoices(stem));
    } catch (const tables::TableError&) {
        return {};
    }
    if (!file.flag("glAL_LSaved")) return {};

    const auto upTo = [&](const char* name, int most) {
        const double number = file.number(name);
        return number >= 1 && number <= most ? int(number) : 1;
    };
    ListingChoices choices = {upTo("gnAL_SortBy", ListingChoices::BySetup),
                              upTo("gnAL_FilterBy", ListingChoices::WithEntries),
                              upTo("gnAL_Book", bookCount),
                              upTo("gnAL_FilterType", ListingChoices::BeginsWith)};
    if (choices.sought() == Sought::Text) choices.text = file.text("gcAL_Filter");
    if (choices.sought() == Sought::Amount) choices.amount = file.money("gcAL_Filter");
    if (choices.sought() == Sought::Date) choices.date = file.date("gcAL_Filter");
    return choices;
}

void saveChoices(const QString& stem, const std::optional<ListingChoices>& choices,
                 int gnAL_LastAcct) {
    tables::MemoryFile file;
    if (choices) {
        file.set("gnAL_SortBy", choices->gnAL_SortBy);
        file.set("gnAL_FilterBy", choices->gnAL_FilterBy);
        file.set("gnAL_Book", choices->gnAL_Book);
        file.set("gnAL_FilterType", choices->gnAL_FilterType);
        const Sought sought = choices->sought();
        if (sought == Sought::Amount)
            file.set("gcAL_Filter", choices->amount);
        else if (sought == Sought::Date)
            file.set("gcAL_Filter", choices->date);
        else
            file.set("gcAL_Filter", sought == Sought::Text ? choices->text.trimmed() : QString());
    }
    file.set("glAL_LSaved", choices.has_value());
    file.set("gnAL_LastAcct", gnAL_LastAcct);
    file.write(fileOfChoices(stem));
}

void eraseChoices(const QString& stem) { tables::removeFile(fileOfChoices(stem)); }

}  // namespace superseded
