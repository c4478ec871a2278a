// A number that is typed as on an adding machine: with two decimals, 1234 is 12.34.
#pragma once

#include <optional>

#include "tables/money.h"
#include "updater/windows/updater_base.h"

namespace updater {

inline bool glAutoSel = false;  // without it, these are plain text boxes

class xtxtnumeric : public xtxt {
   public:
    explicit xtxtnumeric(const QString& inputMask = {});  // "999,999.99"

    tables::Decimal value() const;
    void setValue(const tables::Decimal& value);

   protected:
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

   private:
    bool take(const QKeyEvent& key);  // false: it is none of ours
    void restoreColours();

    const QString mask_;
    const int nDecimals;
    QString cSoFar;
    bool llJustEntered = false;
    std::optional<QPalette> oldColours_;
};

}  // namespace updater
