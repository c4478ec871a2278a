// The number formats of worksheets, as far as they say something that the number alone does not: that
// it is a credit, a date, or a percentage.
#pragma once

#include <QString>
#include <vector>

#include "core/debit_credit.h"

namespace exchange {

class NumberFormat {
   public:
    explicit NumberFormat(const QString& format);

    bool isPlain() const;  // a number means what it says
    // "500.25 CR", "12/31/2024", "12.5%"; null where the number means what it says.
    QString shown(double number) const;

   private:
    struct Section {
        core::AmountSide side = core::AmountSide::None;
        bool isDate = false, isPercentage = false;
        QString comparison = {};  // "<", ">="; empty: what its place says
        double limit = 0;
    };
    bool holds(std::size_t section, double number) const;

    std::vector<Section> sections_;
};

}  // namespace exchange
