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
        if (const Value* value = findExactly(ACNO); value || !mask_.hasSeparators()) return value;
        for (const QString& spelling : mask_.spellings(ACNO))
            if (const Value* value = findExactly(spelling)) return value;
        return nullptr;
    }
    Value* find(const QString& ACNO) { return const_cast<Value*>(std::as_const(*this).find(ACNO)); }
    Value value(const QString& ACNO) const {
        const Value* found = find(ACNO);
        return found ? *found : Value();
    }

    // Whatever its letter case, but with just these separators.
    const Value* findExactly(const QString& ACNO) const {
        const auto found = values_.constFind(accountKey(ACNO));
        return found == values_.constEnd() ? nullptr : &*found;
    }

   private:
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
