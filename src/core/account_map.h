// What belongs to accounts, found by any number that means them, as core::findAccount() does it: exactly
// this number, or else one that differs only in the separators of the client's mask.
#pragma once

#include <QHash>

#include "core/accounts.h"

namespace core {

template <class Value>
class AccountMap {
   public:
    explicit AccountMap(Mask mask) : mask_(std::move(mask)) {}

    // Of exactly this number, letter case aside.
    Value& operator[](const QString& ACNO) { return values_[accountKey(ACNO)]; }

    const Value* find(const QString& ACNO) const {
        const QString key = accountKey(ACNO);
        if (const Value* value = exactly(key); value || !mask_.hasSeparators()) return value;
        for (const QString& spelling : mask_.spellings(key))
            if (const Value* value = exactly(spelling)) return value;
        return nullptr;
    }
    Value* find(const QString& ACNO) { return const_cast<Value*>(std::as_const(*this).find(ACNO)); }
    Value value(const QString& ACNO) const {
        const Value* found = find(ACNO);
        return found ? *found : Value();
    }

   private:
    const Value* exactly(const QString& key) const {
        const auto found = values_.constFind(key);
        return found == values_.constEnd() ? nullptr : &*found;
    }

    Mask mask_;
    QHash<QString, Value> values_;
};

// numberInChart() for many numbers. Without separators in the client's mask the chart is not read.
class ChartNumbers {
   public:
    explicit ChartNumbers(const tables::Table& accounts);
    QString operator()(const QString& ACNO) const {
        const QString* number = numbers_.find(ACNO);
        return number ? *number : ACNO;
    }

   private:
    AccountMap<QString> numbers_;
};

}  // namespace core
