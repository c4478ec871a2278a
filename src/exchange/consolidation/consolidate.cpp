#include "exchange/consolidation/consolidate.h"

#include "core/book_fields.h"
#include "core/client/at_one_moment.h"
#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "core/ledger/balances.h"
#include "exchange/chart/working_chart.h"
#include "exchange/consolidation/consolidation_list.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace exchange {

using core::Member;
using tables::Money;
using tables::Record;
using tables::Table;

namespace {

Table currentChartOf(const QString& stem, const tables::OpenOptions& options) {
    for (const Member member : {Member::COPRO, Member::COA}) {
        const Table table = core::openMember(stem, member, {.readOnly = true, .withIndex = false});
        if (table.layout().recordLength() != core::memberTable(member).recordLength)
            throw OtherRelease{stem};
        if (!table.isWhole())
            throw tables::TableError(tables::Trouble::Damaged, table.path(), "it is cut off");
    }
    return core::openMember(stem, Member::COA, options);
}

// The consolidated chart while the files are added to it.
class Sums {
   public:
    explicit Sums(const Table& COA) : chart(COA) {}

    void beginWithEndingBalances() {
        for (Record* account : chart.accounts())
            carryForward(*account);
    }

    void beginAtZero() {
        for (Record* account : chart.accounts())
            for (const core::BookFields& book : books_)
                begin(*account, book, Money());
    }

    enum class Source { Primary, Listed };
    void add(const QString& stem, Source source) {
        const bool isPrimary = source == Source::Primary;
        const Table COA = currentChartOf(stem, {.readOnly = true, .withIndex = isPrimary});
        core::atOneMoment(stem, [&] {
            for (tables::Cursor from(COA, isPrimary ? "ACNO" : ""); from.next();) {
                Record* account = chart.find(from.text(ACNO));
                if (!account) {
                    carryForward(chart.addCopy(from.record()));
                    continue;
                }
                if (!isPrimary && isIncome(*account) != isIncome(from.record()))
                    inconsistent.push_back({stem, from.text(ACNO), from.text(ACNA),
                                            from.text(ACTYPE), account->text(ACTYPE)});
                for (const core::BookFields& book : books_)
                    if (const Money balance = from.money(book.EB); !balance.isZero())
                        begin(*account, book, account->money(book.BB) + balance);
            }
        });
    }

    void addListed(const QStringList& stems) {
        for (const QString& stem : stems)
            add(stem, Source::Listed);
    }

    WorkingChart chart;
    std::vector<InconsistentAccount> inconsistent;

   private:
    static void begin(Record& account, const core::BookFields& book, Money balance) {
        account.set(book.BB, balance);
        account.set(book.EB, book.balance(account));
    }

    void carryForward(Record& account) const {
        for (const core::BookFields& book : books_) {
            const Money balance = account.money(book.EB);
            account.set(book.BB, balance);
            account.set(book.TR, Money());
            account.set(book.JE, Money());
            account.set(book.EB, balance);  // which may have been blank
        }
    }

    bool isIncome(const Record& account) const {
        return account.integer(ACTNO) >= core::FirstIncomeType;
    }

    // All charts of this release have their fields in the same places.
    const tables::Field &ACNO = chart.field("ACNO"), &ACNA = chart.field("ACNA"),
                        &ACTYPE = chart.field("ACTYPE"), &ACTNO = chart.field("ACTNO");
    const core::BookFields books_[3] = {
        {chart.layout(), 1}, {chart.layout(), 2}, {chart.layout(), 3}};
};

void callConsolidated(const QString& stem) {
    const Record before = core::profileOf(stem);
    const tables::Field& COMPANY = before.layout().field("COMPANY");
    Record after = before;
    after.set(COMPANY, (before.text(COMPANY).trimmed() + " - Consolidated").left(COMPANY.width));
    tables::change(core::openMember(stem, Member::COPRO), before, after);
}

std::vector<InconsistentAccount> createFrom(const Consolidation& what) {
    constexpr Member Entries[] = {Member::CTH, Member::CTD, Member::JTH, Member::JTD};
    QStringList leftOut = {".B2", ".B2X", ".B9", ".BA"};
    for (const Member member : Entries)
        leftOut << core::memberTable(member).extension
                << core::memberTable(member).indexExtension();

    if (what.mode == Consolidation::Mode::Create) core::refuseClientFile(what.target);
    const Table primary = currentChartOf(what.primary, {.readOnly = true, .withIndex = false});
    core::NewClientFile made(what.target);
    std::optional<Sums> sums;
    core::atOneMoment(what.primary, [&] {
        made.copyFromShared(what.primary, leftOut);
        sums.emplace(primary);
    });
    sums->beginWithEndingBalances();
    sums->addListed(what.listed);

    sums->chart.writeTo(made.stem());
    callConsolidated(made.stem());
    makeEmptyList(made.stem());
    for (const Member member : Entries)
        core::Make_B(member, made.stem());
    made.putInPlace();
    return std::move(sums->inconsistent);
}

std::vector<InconsistentAccount> updateFrom(const Consolidation& what) {
    std::vector<Table> held = {currentChartOf(what.target, {.exclusive = true})};
    Sums sums(held.front());
    core::NewClientFile made(what.target, std::move(held));
    sums.beginAtZero();
    sums.add(what.primary, Sums::Source::Primary);
    sums.addListed(what.listed);

    sums.chart.writeTo(made.stem());
    made.putInPlace(core::NewClientFile::Others::Stay);
    return std::move(sums.inconsistent);
}

}  // namespace

std::vector<InconsistentAccount> consolidate(const Consolidation& what) {
    return tables::retrying([&] {
        const tables::NoQuestions untilAllIsLetGo;
        return what.mode == Consolidation::Mode::Update ? updateFrom(what) : createFrom(what);
    });
}

}  // namespace exchange
