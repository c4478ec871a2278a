#pragma once

#include "tables/record.h"

namespace core {

// For logs, whose rows must not be lost over a text: it is cut to its field's width, and letters that the
// table lacks become question marks.
inline void setFitted(tables::Record& row, QByteArrayView name, const QString& text) {
    const tables::CodePage& letters = row.layout().codePage();
    const tables::Field& field = row.layout().field(name);
    const QByteArray bytes = letters.toBytes(text);
    row.set(field,
            letters.toText((field.isMemo() ? bytes : bytes.left(field.width)).toStdString()));
}

}  // namespace core
