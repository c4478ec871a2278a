#include "tables/text.h"

namespace tables {

bool sameText(QStringView a, QStringView b) {
    return withoutTrailingBlanks(a) == withoutTrailingBlanks(b);
}

bool beginsWith(QStringView text, QStringView beginning) {
    return text.startsWith(withoutTrailingBlanks(beginning));
}

std::string_view withoutTrailingBlanks(std::string_view bytes) {
    std::size_t length = bytes.size();
    while (length > 0 && bytes[length - 1] == ' ')
        --length;
    return bytes.substr(0, length);
}

}  // namespace tables
