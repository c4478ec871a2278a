// What may be typed into a box. A key that does not fit does nothing.
#pragma once

#include <QValidator>

#include "core/mask.h"
#include "tables/money.h"

namespace classes {

// Texts of a fixed shape, such as account numbers. Its separators need not be typed.
class TextMask : public QValidator {
   public:
    explicit TextMask(const QString& mask, bool capitals = false, QObject* parent = nullptr);

    State validate(QString& text, int& cursor) const override;
    // A short text as it is stored: with all fixed characters, as far as they mean something.
    QString completed(const QString& text) const;
    // Nothing was typed into it: only fixed characters and blanks.
    bool isEmpty(const QString& text) const;
    const QString& text() const { return mask_.text(); }
    int length() const { return int(text().size()); }

   private:
    core::Mask mask_;
    bool capitals_;
};

// Numbers such as "99,999,999,999.99". A minus counts as one of the digits before the point; it
// makes the number negative at either end, and a plus makes it positive. A comma parts thousands once
// three digits stand behind it; until then it may turn out to be a point, as in "12,50". Where it does
// neither, a digit may be missing, which can still be typed: "0,125.50".
class NumberMask : public QValidator {
   public:
    explicit NumberMask(const QString& mask, QObject* parent = nullptr);

    State validate(QString& text, int& cursor) const override;
    QString shown(const tables::Decimal& number) const;
    // An unfinished one counts as far as it goes, and without the decimals that have no room.
    tables::Decimal number(const QString& text) const;
    static QString withoutSeparators(QString number);  // between thousands
    static bool isMisparted(const QString& number);    // by commas, as "0,125.50" and "30,15.50"
    int decimals() const { return decimals_; }
    bool isGrouped() const { return isGrouped_; }
    const QString& mask() const { return mask_; }

   private:
    QString mask_;
    int digits_;  // before the point
    int decimals_;
    bool isGrouped_;
};

}  // namespace classes
