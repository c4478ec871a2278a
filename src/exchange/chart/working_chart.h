// A chart of accounts in memory, for work that touches all of it: it is changed here and then written as
// a whole into a NewClientFile, its index built at the end. That takes a fraction of the time of a unit of
// work, and the old chart stands until the new one is complete.
#pragma once

#include <deque>

#include "core/account_map.h"
#include "core/client/client_tables.h"

namespace exchange {

class WorkingChart {
   public:
    explicit WorkingChart(const tables::Table& COA);  // which need not stay open

    const tables::Layout& layout() const { return *layout_; }
    const core::Mask& mask() const { return mask_; }
    const tables::Field& field(QByteArrayView name) const { return layout_->field(name); }

    // Those that are not deleted, in the order of entry. They stay where they are when others are added.
    const std::vector<tables::Record*>& accounts() const { return accounts_; }
    tables::Record* find(const QString& number) const;  // as core::findAccount does

    // Of today, with the next key and all balances at zero. Its number becomes what typing gives, if it has
    // room in the mask. Throws DoesNotFit when no key is left.
    tables::Record& add(const QString& number);
    tables::Record& addCopy(const tables::Record& account);  // of a chart with the same fields
    bool hasKeyLeft() const { return nextKey() > 0; }
    void removeAll();  // lnNextPK stays

    // Cut to the field. What the code page lacks becomes "?", a line break or tab one blank.
    QString storable(const tables::Field& field, QString text) const;
    void setText(tables::Record& account, const tables::Field& field, const QString& text) const {
        account.set(field, storable(field, text));
    }

    void writeTo(const QString& stem) const;  // which has no chart yet

    // Keys of deleted accounts are given out again, and all below it in the end.
    std::int64_t lnNextPK = 1;

   private:
    void enter(tables::Record& account);
    std::int64_t nextKey() const;  // 0: none

    const std::shared_ptr<const tables::Layout> layout_;
    const tables::Field &PK, &ACNO;
    tables::Record blank_;
    std::deque<tables::Record> records_;
    std::vector<tables::Record*> accounts_;
    const core::Mask mask_;
    core::AccountMap<tables::Record*> byNumber_{mask_};
    std::vector<bool> keys_ = std::vector<bool>(core::LastKey + 1);  // that accounts have
};

// Deleted ones too.
std::deque<tables::Record> recordsOf(const tables::Table& table);

// A table of a NewClientFile with these records, and its index. `old` is the one that it has already, open
// exclusively.
void writeMember(const QString& stem, core::Member member, const tables::Layout& layout,
                 const std::deque<tables::Record>& records, tables::Table old = {});

}  // namespace exchange
