#include "core/amount_text.h"

namespace core {

QString numberText(const tables::Decimal& number) {
    QString text = number.toString();
    const qsizetype first = text.startsWith('-') ? 1 : 0;
    const qsizetype point = text.indexOf('.');
    for (qsizetype place = (point < 0 ? text.size() : point) - 3; place > first; place -= 3)
        text.insert(place, ',');
    return text;
}

}  // namespace core
