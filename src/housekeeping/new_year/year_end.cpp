#include "housekeeping/new_year/year_end.h"

#include "core/client/client_archives.h"
#include "core/dates.h"
#include "core/files.h"
#include "core/ledger/posted_totals.h"
#include "housekeeping/new_year/entry_archive.h"
#include "housekeeping/new_year/unreset_archives.h"
#include "tables/cursor.h"
#include "tables/new_table.h"

namespace housekeeping {

using core::Member;
using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::Table;
using tables::TableError;
using tables::Trouble;

namespace {

constexpr Member ReadAtYearEnd[] = {Member::COPRO, Member::COA, Member::JTH, Member::JTD,
                                    Member::ACCLOSE};
constexpr int PriorYears = 10;

// Deleted records stay as they are, and keep their keys from being given out again.
void writeChanged(const Table& old, Member member, const QString& stem,
                  const std::function<void(Record&)>& change) {
    const QString path = memberPath(stem, member);
    tables::NewTable changed(path, std::make_shared<const tables::Layout>(old.layout()));
    Cursor row(old);
    row.showDeleted();
    while (row.next()) {
        Record record = row.record();
        if (!record.isDeleted()) change(record);
        changed.append(std::move(record));
    }
    if (const auto index = tables::tableRules().indexOf(path))
        changed.addIndex(index->path, index->tags);
    changed.putInPlace();
}

// Labels move down with their columns; one that only names its place stays there.
void moveLabels(Record& profile, const QDate& closed) {
    const auto label = [&](int year) -> const Field& {
        return profile.layout().field("PY" + QByteArray::number(year) + "PROMPT");
    };
    for (int year = PriorYears - 1; year >= 1; --year) {
        const QString text = profile.text(label(year));
        if (!text.trimmed().toUpper().startsWith(QString("PRIOR YEAR %1").arg(year)))
            profile.set(label(year + 1), text);
    }
    profile.set(label(1), core::SayDate(closed, 9));
}

}  // namespace

YearEnd::YearEnd(const QString& stem, const ResetOptions& options)
    : stem_(stem), options_(options) {
    const tables::NoQuestions meanwhile;
    QStringList paths;
    for (const Member member : ReadAtYearEnd)
        paths += memberPath(stem, member);
    tables_ = Table::openAll(paths, {.exclusive = true});
    if (core::exists(entryArchiveOf(stem)))
        tables_.push_back(JTA = Table(entryArchiveOf(stem), {.exclusive = true}));
    for (const Table& read : tables_)
        if (!read.isWhole())
            throw TableError(Trouble::Damaged, read.path(),
                             "it holds fewer or more records than its header counts");
    if (!date().isValid())
        throw TableError(Trouble::Damaged, table(Member::COPRO).path(), "it has no year-end");
    files_ = core::filesNamed(stem);
    next_.emplace(stem, tables_);
    balances_.emplace(table(Member::COA), core::booksKept(table(Member::COPRO)));
    nextBalances_ = balances_->beginYear(closingAccounts());
}

const Table& YearEnd::table(Member member) const {
    return tables_[std::size_t(std::ranges::find(ReadAtYearEnd, member) - ReadAtYearEnd)];
}

QDate YearEnd::date() const {
    Cursor company(table(Member::COPRO));
    return company.first() ? company.date(company.table().field("YR_END")) : QDate();
}

std::vector<core::ClosingAccount> YearEnd::closingAccounts() const {
    std::vector<core::ClosingAccount> closing;
    if (!options_.carriesForward) return closing;
    const Table& ACCLOSE = table(Member::ACCLOSE);
    for (Cursor row(ACCLOSE); row.next();)
        closing.push_back(
            {row.text(ACCLOSE.field("ACNO")), row.record().number(ACCLOSE.field("PCT"))});
    // A colleague has removed them; without any, all balances would begin at zero.
    if (closing.empty())
        throw TableError(Trouble::Failed, ACCLOSE.path(), "there is no closing account");
    return closing;
}

bool YearEnd::writeArchive(const platform::Progress& progress) const {
    const QString archive = unresetArchiveOf(stem_, date());
    // Who may work with the client may return to this year as well, and nobody else reads it.
    return platform::writeZip(
        archive, files_, progress, [this](const QString& file) { return next_->replaced(file); },
        table(Member::COPRO).path());
}

void YearEnd::writeChart() const {
    const Table& COA = table(Member::COA);
    const Field* const references[] = {&COA.field("WPREF1"), &COA.field("WPREF2"),
                                       &COA.field("WPREF3")};
    writeChanged(COA, Member::COA, next_->stem(), [&](Record& account) {
        nextBalances_(account);
        if (!options_.removesReferences) return;
        for (const Field* reference : references)
            account.clear(*reference);
    });
}

void YearEnd::writeProfile() const {
    const QDate closed = date();
    writeChanged(table(Member::COPRO), Member::COPRO, next_->stem(), [&](Record& profile) {
        moveLabels(profile, closed);
        profile.set(profile.layout().field("YR_END"), core::IDD(closed, 'M', 'A', 12, 'Y'));
    });
}

void YearEnd::beginNextYear(const std::function<void(int)>& atStep) {
    // Prior years, beginning balances and references change in one walk through the chart.
    atStep(2);
    atStep(3);
    writeChart();
    atStep(4);
    writeEntryArchive(entryArchiveOf(next_->stem()), JTA, table(Member::JTH), table(Member::JTD));
    atStep(5);
    for (const Member emptied : {Member::CTH, Member::CTD, Member::JTH, Member::JTD})
        core::Make_B(emptied, next_->stem());
    atStep(6);
    writeProfile();
    if (options_.removesReferences) atStep(7);

    // Windows replaces no file that is open.
    nextBalances_ = {};
    balances_.reset();
    JTA.close();
    tables_.clear();
    next_->putInPlace(core::NewClientFile::Others::Stay);
}

}  // namespace housekeeping
