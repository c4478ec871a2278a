#include "tables/query.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <unordered_map>

namespace tables {

namespace {

// So many records are looked up one by one; from then on it is quicker to read them all.
constexpr std::size_t FewRecords = 500;

// What a list holds of a field. Blank numbers count as 0: missing is only what a query didn't find.
Value listed(const Record& record, const Field& field) {
    if (field.isNumber()) return record.number(field);
    if (field.type == 'D') return record.date(field);
    if (field.type == 'L') return record.flag(field);
    return record.value(field);
}

}  // namespace

struct Link::Found {
    std::function<const Record&()> from;
    const Field* field;  // there
    Table to;
    const Field* key;  // here
    Cursor cursor;
    Record none;

    std::unordered_map<std::string, Record> known;
    bool isAllKnown = false;
    std::string current;
    const Record* record = nullptr;

    Found(std::function<const Record&()> from, const Table& fromTable, const QByteArray& name,
          const Table& table)
        : from(std::move(from)),
          field(&fromTable.field(name)),
          to(table),
          key(&table.field(name)),
          cursor(table),
          none(table.newRecord()) {
        const auto leadsHere = [this](const TagSpec& tag) {
            return key->isText() && tag.name == key->name && tag.filter.isEmpty();
        };
        const std::vector<TagSpec> tags = table.tags();
        if (std::any_of(tags.begin(), tags.end(), leadsHere))
            cursor.setOrder(key->name);
        else
            readAll();
    }

    const Record& find(std::string_view wanted) {
        if (record && current == wanted) return *record;
        record = nullptr;  // until it is found
        current = wanted;
        auto found = known.find(current);
        if (found == known.end() && !isAllKnown) {
            if (known.size() >= FewRecords) readAll();
            found = isAllKnown ? known.find(current) : known.emplace(current, seek()).first;
        }
        record = found == known.end() ? &none : &found->second;
        return *record;
    }

    void readAll() {
        for (Cursor all(to); all.next();)
            known.try_emplace(std::string(all.record().stored(*key)), all.record());
        isAllKnown = true;
    }

    // The tag may know no difference between letters in upper and lower case.
    const Record& seek() {
        const QString text = to.layout().codePage().toText(current);
        if (!cursor.seekWhole(text)) return none;
        do {
            if (cursor.record().stored(*key) == current) return cursor.record();
        } while (cursor.next() && cursor.text(*key).compare(text, Qt::CaseInsensitive) == 0);
        return none;
    }
};

Link::Link(const Cursor& from, const QByteArray& field, const Table& to)
    : found_(std::make_unique<Found>([&from]() -> const Record& { return from.record(); },
                                     from.table(), field, to)) {}

Link::Link(const Link& from, const QByteArray& field, const Table& to)
    : found_(std::make_unique<Found>([&from]() -> const Record& { return *from; }, from.table(),
                                     field, to)) {}

Link::~Link() = default;

const Record& Link::operator*() const {
    const Record& from = found_->from();
    return from.number() == 0 ? found_->none : found_->find(from.stored(*found_->field));
}

const Table& Link::table() const { return found_->to; }

// The columns of one query, ready to be taken from record after record.
class Selection {
   public:
    Selection(const Table& from, const std::vector<Selected>& selected) {
        for (const Selected& part : selected) {
            if (part.compute_) {
                const RowList described(part.text_);
                if (described.columns().size() != 1)
                    throw std::invalid_argument("one computed column at a time: " +
                                                part.text_.toStdString());
                columns_.push_back(described.columns().front());
                sources_.push_back({&part, nullptr});
                continue;
            }
            const Table& table = part.link_ ? part.link_->table() : from;
            for (const QByteArray& name : part.text_.split(',')) {
                const QList<QByteArray> words = name.simplified().split(' ');
                const bool renamed = words.size() == 3 && words[1].toUpper() == "AS";
                if (words.size() > 1 && !renamed)
                    throw std::invalid_argument("no column: " + name.toStdString());
                const Field& field = table.field(words.front());
                columns_.push_back(
                    {words.back().toUpper(), field.type, field.width, field.decimals});
                sources_.push_back({&part, &field});
            }
        }
    }

    const std::vector<RowList::Column>& columns() const { return columns_; }

    void fill(RowList::Row& row, const Record& record) const {
        for (std::size_t place = 0; place < sources_.size(); ++place) {
            const auto& [part, field] = sources_[place];
            if (part->compute_)
                row.set(int(place), part->compute_(record));
            else if (!part->link_)
                row.set(int(place), listed(record, *field));
            else if (const Record& linked = **part->link_; linked.number() != 0)
                row.set(int(place), listed(linked, *field));
            else
                row.set(int(place), part->otherwise_);
        }
    }

   private:
    struct Source {
        const Selected* part;
        const Field* field;
    };
    std::vector<RowList::Column> columns_;
    std::vector<Source> sources_;
};

RowList select(Cursor& from, const std::vector<Selected>& columns, const Filter& only) {
    const Selection selection(from.table(), columns);
    RowList rows(selection.columns());
    for (bool more = from.first(); more; more = from.next())
        if (!only || only(from.record())) selection.fill(rows.add(), from.record());
    return rows;
}

RowList select(const Table& from, const std::vector<Selected>& columns, const Filter& only) {
    Cursor all(from);
    return select(all, columns, only);
}

}  // namespace tables
