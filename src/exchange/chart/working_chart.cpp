#include "exchange/chart/working_chart.h"

#include "tables/cursor.h"
#include "tables/error.h"
#include "tables/new_table.h"
#include "tables/text.h"

namespace exchange {

WorkingChart::WorkingChart(const tables::Table& COA)
    : layout_(std::make_shared<tables::Layout>(COA.layout())),
      PK(field("PK")),
      ACNO(field("ACNO")),
      blank_(core::newAccount(COA)),
      records_(recordsOf(COA)),
      mask_(core::maskOf(COA)) {
    for (tables::Record& account : records_)
        if (!account.isDeleted()) enter(account);
}

void WorkingChart::enter(tables::Record& account) {
    accounts_.push_back(&account);
    const std::int64_t key = account.integer(PK);
    lnNextPK = std::max(lnNextPK, key + 1);
    if (key > 0 && key <= core::LastKey) keys_[std::size_t(key)] = true;
    tables::Record*& first = byNumber_[account.text(ACNO)];
    if (!first) first = &account;
}

std::int64_t WorkingChart::nextKey() const {
    if (lnNextPK <= core::LastKey) return lnNextPK;
    const auto free = std::find(keys_.begin() + 1, keys_.end(), false);
    return free == keys_.end() ? 0 : free - keys_.begin();
}

tables::Record* WorkingChart::find(const QString& number) const {
    return number.trimmed().isEmpty() ? nullptr : byNumber_.value(number);
}

tables::Record& WorkingChart::add(const QString& number) {
    tables::Record account = blank_;
    account.set(ACNO, number);
    return addCopy(account);
}

tables::Record& WorkingChart::addCopy(const tables::Record& account) {
    tables::Record copy(layout_, 0, account.bytes());
    const QString number = copy.text(ACNO);
    copy.set(ACNO, mask_.typed(number).value_or(number));
    copy.set(PK, hasKeyLeft() ? nextKey() : lnNextPK);  // which does not fit
    enter(records_.emplace_back(std::move(copy)));
    return records_.back();
}

void WorkingChart::removeAll() {
    byNumber_ = core::AccountMap<tables::Record*>(mask_);
    keys_.assign(keys_.size(), false);
    accounts_.clear();
    records_.clear();
}

QString WorkingChart::storable(const tables::Field& field, QString text) const {
    const auto isPlain = [](QChar c) { return c >= u' ' && c <= u'~'; };
    if (!std::ranges::all_of(std::as_const(text), isPlain)) {
        QString known;
        for (const char32_t code : text.left(2 * field.width).replace("\r\n", " ").toUcs4()) {
            const QString character = QString::fromUcs4(&code, 1);
            known += code < u' ' ? " " : layout_->codePage().has(character) ? character : "?";
        }
        text = known;
    }
    return tables::withoutTrailingBlanks(QStringView(text).left(field.width)).toString();
}

void WorkingChart::writeTo(const QString& stem) const {
    writeMember(stem, core::Member::COA, *layout_, records_);
}

std::deque<tables::Record> recordsOf(const tables::Table& table) {
    // Written anew, it would look whole, and nobody would learn what it has lost.
    if (!table.isWhole())
        throw tables::TableError(tables::Trouble::Damaged, table.path(), "it is not whole");
    std::deque<tables::Record> records;
    tables::Cursor row(table);
    for (row.showDeleted(); row.next();)
        records.push_back(row.record());
    return records;
}

void writeMember(const QString& stem, core::Member member, const tables::Layout& layout,
                 const std::deque<tables::Record>& records, tables::Table old) {
    const core::MemberTable& described = core::memberTable(member);
    tables::NewTable table(core::memberPath(stem, member),
                           std::make_shared<tables::Layout>(layout));
    for (const tables::Record& record : records)
        table.append(record);
    if (!described.tags.empty()) table.addIndex(stem + described.indexExtension(), described.tags);
    table.putInPlace(std::move(old));
}

}  // namespace exchange
