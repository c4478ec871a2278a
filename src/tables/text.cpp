#include "tables/text.h"

namespace tables {

namespace {

QStringView trimmedRight(QStringView text) {
    while (text.endsWith(u' '))
        text.chop(1);
    return text;
}

}  // namespace

bool sameText(QStringView a, QStringView b) { return trimmedRight(a) == trimmedRight(b); }

bool beginsWith(QStringView text, QStringView beginning) {
    return text.startsWith(trimmedRight(beginning));
}

std::string_view withoutTrailingBlanks(std::string_view bytes) {
    std::size_t length = bytes.size();
    while (length > 0 && bytes[length - 1] == ' ')
        --length;
    return bytes.substr(0, length);
}

}  // namespace tables
