#include "core/amount_text.h"

namespace core {

QString amountText(tables::Money amount) {
    QString text = amount.toString();
    const qsizetype first = text.startsWith('-') ? 1 : 0;
    for (qsizetype place = text.indexOf('.') - 3; place > first; place -= 3)
        text.insert(place, ',');
    return text;
}

}  // namespace core
