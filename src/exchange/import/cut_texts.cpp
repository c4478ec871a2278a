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

void CutTexts::addTooLong(const QString& whole, const QString& cut,
                          const std::optional<QString>& ACNA) {
    if (tooLong_.contains(whole)) return;
    tooLong_ += whole;
    const QString becomes = whole.left(ShownLength) + " -> " + cut;
    if (ACNA)
        existing_ += becomes + "  ( which exists:  " + *ACNA + " )";
    else
        new_ += becomes;
}

void CutTexts::ask(int length) const {
    if (named_.isEmpty() && tooLong_.isEmpty()) return;
    QString text;
    if (!tooLong_.isEmpty())
        text = (tooLong_.size() == 1 ? QString("One account %1 in the import file is").arg(what_)
                                     : QString("%1 account %2s in the import file are")
                                           .arg(tooLong_.size())
                                           .arg(what_)) +
               QString(" longer than %1 characters, and will be cut:\n\n").arg(length) +
               core::firstLines(existing_ + new_) + "\n\n";
    if (!named_.isEmpty())
        text += QString(
                    "Account %1s are cut to %2 characters.  The following then fall on one "
                    "account, which keeps only one of their balances:\n\n%3\n\n")
                    .arg(what_, QString::number(length), core::firstLines(named_));
    if (!core::asking().agree("ACCOUNT " + what_.toUpper() +
                                  (named_.isEmpty() ? "S ARE TOO LONG!" : "S FALL TOGETHER!"),
                              text + "OK to proceed with importing?", core::Button::No))
        throw ImportStopped();
}

}  // namespace exchange
