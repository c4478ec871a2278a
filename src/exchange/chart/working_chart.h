// A chart of accounts in memory, for work that touches all of it: it is changed here and then written as
// a whole into a NewClientFile, its index built at the end. That takes a fraction of the time of a unit of
// work, and the old chart stands until the new one is complete.
#pragma once

#include <QHash>
#include <deque>

#include "core/accounts.h"
#include "core/client/client_tables.h"

namespace exchange {

class WorkingChart {
   public:
    explicit WorkingChart(const tables::Table& COA);  // which need not stay open

    const tables::Layout& layout() const { return *layout_; }
    const tables::Field& field(QByteArrayView name) const { return layout_->field(name); }

    // Those that are not deleted, in the order of entry. They stay where they are when others are added.
    const std::vector<tables::Record*>& accounts() const { return accounts_; }
    tables::Record* find(const QString& number) const;  // as core::findAccount does

    // Of today, with the next key and all balances at zero. Throws DoesNotFit after key 99999.
    tables::Record& add(const QString& number);
    tables::Record& addCopy(const tables::Record& account);  // of a chart with the same fields
    void removeAll();                                        // lnNextPK stays

    // Cut to the field. What the code page lacks becomes "?", a line break or tab one blank.
    QString storable(const tables::Field& field, QString text) const;
    void setText(tables::Record& account, const tables::Field& field, const QString& text) const {
        account.set(field, storable(field, text));
    }

    void writeTo(const QString& stem) const;  // which has no chart yet

    std::int64_t lnNextPK = 1;  // keys of deleted accounts are given out again

   private:
    void enter(tables::Record& account);

    const std::shared_ptr<const tables::Layout> layout_;
    const tables::Field &PK, &ACNO;
    tables::Record blank_;
    std::deque<tables::Record> records_;
    std::vector<tables::Record*> accounts_;
    QHash<QString, tables::Record*> byNumber_;
};

// Deleted ones too.
std::deque<tables::Record> recordsOf(const tables::Table& table);

// A table of a NewClientFile with these records, and its index.
void writeMember(const QString& stem, core::Member member, const tables::Layout& layout,
                 const std::deque<tables::Record>& records);

}  // namespace exchange
