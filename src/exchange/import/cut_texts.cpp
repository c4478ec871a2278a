#include "exchange/import/cut_texts.h"

#include "core/asking.h"
#include "core/first_lines.h"
#include "exchange/import/conversion.h"

namespace exchange {

namespace {
constexpr int ShownLength = 80;
}

void CutTexts::add(const QString& whole, const QString& cut) {
    QString& first = firstOf_[cut];
    if (first.isEmpty()) first = whole;
    if (first != whole)
        named_ += first.left(ShownLength) + " and " + whole.left(ShownLength) + " become " + cut;
}

void CutTexts::ask(int length) const {
    if (named_.isEmpty()) return;
    if (!core::asking().agree(
            "ACCOUNT " + what_.toUpper() + "S FALL TOGETHER!",
            QString("Account %1s are cut to %2 characters.  The following then fall on one "
                    "account, which keeps only one of their balances:\n\n%3\n\nOK to proceed with "
                    "importing?")
                .arg(what_, QString::number(length), core::firstLines(named_)),
            core::Button::No))
        throw ImportStopped();
}

}  // namespace exchange
