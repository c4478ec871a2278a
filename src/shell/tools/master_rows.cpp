#include "shell/tools/master_rows.h"

#include <QFileInfo>

#include "core/clock.h"
#include "core/progress_note.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace shell {

using tables::Field;
using tables::Record;
using tables::Table;
using tables::valueOf;

namespace {

constexpr char FirstMasterFields[] =
    "TNAME C(40), RECSIZE N(13), LAST_MOD D, TTYPE C(1), TDESC M, RTYPE C(1), FNAME C(15), FTYPE "
    "C(1), FLEN N(3), FDEC N(2), FDEFAULT C(50), INAME C(15), ITYPE C(15), IKEY C(100)";
constexpr char LaterMasterFields[] = "IORDER C(10), REBUILD L, UDF1 C(10), DESC C(60)";

using RowFacts = std::vector<std::pair<const char*, tables::Value>>;

// The rows of one table while a unit changes them. A row is known by its kind, and within that by the name of
// its field or tag.
class MasterRows {
   public:
    MasterRows(tables::Unit& unit, const Table& TM, const QString& table)
        : unit_(unit), TM(TM), name_(QFileInfo(table).fileName()) {
        unit.each(TM, [&](const Record& row) {
            if (text(row, "TNAME").compare(name_, Qt::CaseInsensitive) == 0) rows_.push_back(row);
        });
    }

    bool isNew() const { return rows_.empty(); }
    bool hasErased() const { return hasErased_; }

    // The row is appended, or changed unless it has these facts already. `more` are written along with them.
    void keep(const QString& kind, const QString& name, const RowFacts& facts,
              const RowFacts& more = {}) {
        const auto found = std::ranges::find_if(rows_, [&](const Record& row) {
            return text(row, "RTYPE") == kind && nameOf(row) == name;
        });
        Record row = found == rows_.end() ? newRow(kind, name) : *found;
        const std::string before = row.bytes();
        set(row, facts);
        if (found != rows_.end() && row.bytes() == before) return;
        set(row, more);
        set(row, {{"LAST_MOD", core::today()},
                  {"TTYPE", QString(name_.endsWith(".CFG", Qt::CaseInsensitive) ? "S" : "D")}});
        found == rows_.end() ? void(unit_.append(TM, row)) : unit_.change(TM, *found, row);
    }

    void eraseAllBut(const QString& kind, const QStringList& names) {
        for (const Record& row : rows_) {
            if (text(row, "RTYPE") != kind || names.contains(nameOf(row))) continue;
            unit_.erase(TM, row.number());
            hasErased_ = true;
        }
    }

   private:
    QString text(const Record& row, const char* field) const {
        return row.text(TM.field(field)).trimmed();
    }
    QString nameOf(const Record& row) const {
        return text(row, text(row, "RTYPE") == "I" ? "INAME" : "FNAME");
    }
    void set(Record& row, const RowFacts& facts) const {
        for (const auto& [field, value] : facts)
            row.set(TM.field(field), value);
    }
    Record newRow(const QString& kind, const QString& name) const {
        Record row = TM.newRecord();
        set(row, {{"TNAME", name_}, {"RTYPE", kind}, {kind == "I" ? "INAME" : "FNAME", name}});
        return row;
    }

    tables::Unit& unit_;
    const Table& TM;
    const QString name_;
    std::vector<Record> rows_;
    bool hasErased_ = false;
};

void changeMaster(const QString& master, const QString& table,
                  const std::function<void(MasterRows&)>& change) {
    bool hasErased = false;
    {
        const Table TM(master, {.exclusive = true});
        tables::Unit::run(TM, [&](tables::Unit& unit) {
            MasterRows rows(unit, TM, table);
            change(rows);
            hasErased = rows.hasErased();
        });
    }
    if (hasErased) tables::packTable(master);
}

}  // namespace

void createMaster(const QString& master) {
    tables::createTable(
        master, *tables::Layout::parse(std::string(FirstMasterFields) + ", " + LaterMasterFields),
        {{"TNAME", "TNAME+RTYPE"}});
}

void completeMaster(const QString& master) {
    const tables::Layout present = Table(master).layout();
    std::vector<Field> fields = present.fields();
    for (const Field& later : tables::parseFields(LaterMasterFields))
        if (!present.find(later.name)) fields.push_back(later);
    if (fields.size() > present.fields().size()) tables::changeFields(master, fields);
}

void CHECK_TABLE(const QString& master, const QString& lcTable) {
    const core::ProgressNote note(" PROCESSING TABLE - " + lcTable);
    const tables::Layout layout = Table(lcTable, {.readOnly = true, .withIndex = false}).layout();
    changeMaster(master, lcTable, [&](MasterRows& rows) {
        rows.keep("", "", {{"RECSIZE", valueOf(layout.recordLength())}});
        QStringList names;
        for (const Field& field : layout.fields()) {
            names += field.name;
            RowFacts facts = {{"FTYPE", QString(field.type)}, {"FDEC", valueOf(field.decimals)}};
            // A width that follows from the type is noted only when the table is new here.
            const bool isChosen = field.type == 'C' || field.isNumber();
            if (isChosen) facts.emplace_back("FLEN", valueOf(field.width));
            rows.keep("F", field.name, facts,
                      {{"FLEN", valueOf(isChosen || rows.isNew() ? field.width : 0)}});
        }
        rows.eraseAllBut("F", names);
    });
}

void CHECK_INDEX(const QString& master, const QString& lcTable) {
    const std::vector<tables::TagSpec> tags = Table(lcTable, {.readOnly = true}).tags();
    if (tags.empty()) return;
    changeMaster(master, lcTable, [&](MasterRows& rows) {
        QStringList names;
        for (const tables::TagSpec& tag : tags) {
            names += tag.name;
            rows.keep("I", tag.name,
                      {{"ITYPE", QString(tag.unique ? "UNIQUE" : "REGULAR")},
                       {"IKEY", QString(tag.key)},
                       {"IORDER", QString(tag.descending ? "DESCENDING" : "ASCENDING")}});
        }
        rows.eraseAllBut("I", names);
    });
}

}  // namespace shell
