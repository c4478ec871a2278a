#include "exchange/consolidation/consolidate.h"

#include "core/book_fields.h"
#include "core/client/at_one_moment.h"
#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "core/ledger/balances.h"
#include "core/numbered.h"
#include "exchange/chart/registered_codes.h"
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

// The consolidated chart while the files are added to it. The sums stand beside it until the end, since a
// record holds its amounts as digits.
class Sums {
   public:
    explicit Sums(const Table& COA) : chart_(COA) {}

    void beginWithEndingBalances() {
        for (Record* account : chart_.accounts())
            carryForward(*account);
    }

    enum class Source { Primary, Listed };
    void add(const QString& stem, Source source) {
        const bool isPrimary = source == Source::Primary;
        const Table COA = currentChartOf(stem, {.readOnly = true, .withIndex = isPrimary});
        const std::vector<Record> accounts = core::atOneMoment(stem, [&] {
            std::vector<Record> accounts;
            for (tables::Cursor from(COA, isPrimary ? "ACNO" : ""); from.next();)
                accounts.push_back(from.record());
            return accounts;
        });
        for (const Record& from : accounts) {
            const Record* account = chart_.find(from.text(ACNO));
            if (!account) {
                carryForward(chart_.addCopy(from));
                outcome.hasAdded = true;
                continue;
            }
            if (!isPrimary && isIncome(*account) != isIncome(from))
                outcome.inconsistent.push_back({stem, from.text(ACNO), from.text(ACNA),
                                                from.text(ACTYPE), account->text(ACTYPE)});
            addEndingBalances(*account, from);
        }
    }

    void addListed(const QStringList& stems) {
        for (const QString& stem : stems)
            add(stem, Source::Listed);
    }

    // An account that no file has added to begins at zero.
    void writeTo(const QString& stem) {
        for (Record* account : chart_.accounts()) {
            const auto& sums = sums_[account];
            for (int n = 1; n <= books_.count; ++n) {
                account->set(books_[n].BB, sums[n]);
                account->set(books_[n].EB, books_[n].balance(*account));
            }
        }
        chart_.writeTo(stem);
    }

    const std::vector<Record*>& accounts() const { return chart_.accounts(); }

    Consolidated outcome;

   private:
    void addEndingBalances(const Record& account, const Record& from) {
        auto& sums = sums_[&account];
        for (int n = 1; n <= books_.count; ++n)
            sums[n] += from.money(books_[n].EB);
    }

    void carryForward(Record& account) {
        addEndingBalances(account, account);
        for (int n = 1; n <= books_.count; ++n) {
            account.set(books_[n].TR, Money());
            account.set(books_[n].JE, Money());
        }
    }

    bool isIncome(const Record& account) const {
        return account.integer(ACTNO) >= core::FirstIncomeType;
    }

    WorkingChart chart_;
    QHash<const Record*, core::Numbered<Money, 3>> sums_;

    // All charts of this release have their fields in the same places.
    const tables::Field &ACNO = chart_.field("ACNO"), &ACNA = chart_.field("ACNA"),
                        &ACTYPE = chart_.field("ACTYPE"), &ACTNO = chart_.field("ACTNO");
    const core::Numbered<core::BookFields, 3> books_ = {
        {{{chart_.layout(), 1}, {chart_.layout(), 2}, {chart_.layout(), 3}}}};
};

// The profile is the primary file's, but a backup of that one holds nothing of this.
void makeProfileItsOwn(const QString& stem) {
    const Record before = core::profileOf(stem);
    const tables::Field& COMPANY = before.layout().field("COMPANY");
    Record after = before;
    after.set(COMPANY, (before.text(COMPANY).trimmed() + " - Consolidated").left(COMPANY.width));
    after.clear(before.layout().field("LAST_BU"));
    tables::change(core::openMember(stem, Member::COPRO), before, after);
}

Consolidated createFrom(const Consolidation& what) {
    constexpr Member Entries[] = {Member::CTH, Member::CTD, Member::JTH, Member::JTD};
    QStringList leftOut = {".B2", ".B2X", ".B9", ".BA"};
    for (const Member member : Entries)
        leftOut << core::memberTable(member).extension
                << core::memberTable(member).indexExtension();

    if (what.mode == Consolidation::Mode::Create) core::refuseClientFile(what.target);
    const Table primary = currentChartOf(what.primary, {.readOnly = true, .withIndex = false});
    core::NewClientFile made(what.target);
    what.replaced.requireUnchanged();
    const auto sums = core::atOneMoment(what.primary, [&] {
        made.copyFromShared(what.primary, leftOut);
        return std::make_unique<Sums>(primary);
    });
    sums->beginWithEndingBalances();
    sums->addListed(what.listed);

    sums->writeTo(made.stem());
    makeProfileItsOwn(made.stem());
    Table LUPS = core::openMember(made.stem(), Member::LUPS, {.exclusive = true});
    if (const auto codes = withCodesOf(sums->accounts(), LUPS); !codes.empty())
        writeMember(made.stem(), Member::LUPS, codes.front().layout(), codes, std::move(LUPS));
    LUPS = {};
    makeEmptyList(made.stem());
    for (const Member member : Entries)
        core::Make_B(member, made.stem());
    made.putInPlace();
    return std::move(sums->outcome);
}

Consolidated updateFrom(const Consolidation& what) {
    std::vector<Table> held = {currentChartOf(what.target, {.exclusive = true})};
    Sums sums(held.front());
    Table LUPS = core::openMember(what.target, Member::LUPS, {.exclusive = true});
    held.push_back(LUPS);
    core::NewClientFile made(what.target, std::move(held));
    sums.add(what.primary, Sums::Source::Primary);
    sums.addListed(what.listed);

    sums.writeTo(made.stem());
    if (const auto codes = withCodesOf(sums.accounts(), LUPS); !codes.empty())
        writeMember(made.stem(), Member::LUPS, codes.front().layout(), codes);
    LUPS = {};  // a file that is still open cannot be replaced everywhere
    made.putInPlace(core::NewClientFile::Others::Stay);
    return std::move(sums.outcome);
}

}  // namespace

Consolidated consolidate(const Consolidation& what) {
    return tables::retrying([&] {
        const tables::NoQuestions untilAllIsLetGo;
        return what.mode == Consolidation::Mode::Update ? updateFrom(what) : createFrom(what);
    });
}

}  // namespace exchange
