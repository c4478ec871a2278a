// Texts as tables store and compare them.
#pragma once

#include <QByteArray>
#include <QString>
#include <string_view>

namespace tables {

// The two ways in which the program compares texts; letters in upper and lower case differ.
// Trailing blanks never count. Choose at each place: the first is the normal one.
bool sameText(QStringView a, QStringView b);
bool beginsWith(QStringView text, QStringView beginning);

// The code page of one table, by the mark in its header (0x00 and 0x03: 1252).
class CodePage {
   public:
    static const CodePage& byMark(std::uint8_t mark);
    static const CodePage& windows() { return byMark(0x03); }

    QString toText(std::string_view bytes) const;
    // Characters that the code page lacks become '?'. `lost`, when given, tells whether any did.
    QByteArray toBytes(QStringView text, bool* lost = nullptr) const;
    bool has(QStringView text) const;
    std::uint8_t upper(std::uint8_t byte) const { return upper_[byte]; }

   private:
    CodePage(const char16_t* high);
    char16_t characters_[256];
    std::uint8_t upper_[256];
};

std::string_view withoutTrailingBlanks(std::string_view bytes);
inline QStringView withoutTrailingBlanks(QStringView text) {
    while (text.endsWith(u' '))
        text.chop(1);
    return text;
}

}  // namespace tables
