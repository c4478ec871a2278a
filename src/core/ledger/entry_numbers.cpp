#include "core/ledger/entry_numbers.h"

#include <algorithm>

namespace core {

namespace {

// Where the number begins with which it ends.
qsizetype startOfNumber(const QString& reference) {
    qsizetype start = reference.size();
    while (start > 0 && reference[start - 1] >= '0' && reference[start - 1] <= '9')
        --start;
    return start;
}

}  // namespace

QString next_reference_number(const QString& prior) {
    const QString reference = prior.trimmed();
    const qsizetype start = startOfNumber(reference);
    QString digits = reference.mid(start);
    if (digits.isEmpty()) return prior;

    // Counted up as it is written, so that fifteen digits are no trouble either.
    qsizetype place = digits.size() - 1;
    while (place >= 0 && digits[place] == '9')
        digits[place--] = '0';
    if (place >= 0)
        digits[place] = QChar(digits[place].unicode() + 1);
    else
        digits.prepend('1');

    const QString next = reference.left(start) + digits;
    return next.size() > ReferenceWidth ? prior : next;
}

bool areCountedAlike(const QString& one, const QString& other) {
    const qsizetype start = startOfNumber(one);
    return one.size() == other.size() && start == startOfNumber(other) &&
           one.left(start).compare(other.left(start), Qt::CaseInsensitive) == 0;
}

}  // namespace core
