// What a table's header says: its fields, their places in a record, its code page.
//
// Header: 32 bytes, 32 bytes a field, 0x0D, and 263 more bytes in the 0x30 family. Records follow,
// a deletion byte (blank or '*') in front of each, and one 0x1A at the end.
#pragma once

#include <QByteArray>
#include <QList>
#include <cstdint>
#include <memory>
#include <vector>

#include "tables/text.h"

namespace tables {

class File;

struct Field {
    QByteArray name;  // upper case, at most 10 characters
    char type = 'C';  // C N F D L T I B Y M G; V Q W are read only
    int width = 0;
    int decimals = 0;

    // Filled in by the layout.
    std::uint8_t flags = 0;
    int offset = 0;                // in the record; the deletion byte has 0
    int index = 0;                 // place in the field list
    int nullBit = -1;              // in the hidden null flags, or -1
    int lengthBit = -1;            // of a variable-length field, or -1
    std::uint32_t nextNumber = 0;  // of an auto-increment field
    std::uint8_t numberStep = 0;
    bool isCode = false;  // read and written in capitals, whatever is stored

    bool isMemo() const { return type == 'M' || type == 'G' || type == 'W' || type == 'P'; }
    bool isText() const { return type == 'C' || type == 'V'; }
    bool isNumber() const { return type == 'N' || type == 'F'; }
};

// "PK N(5), SETUP D, ACNO C(20), BB1 N(17,2)": names, types, widths and decimals, not yet checked.
std::vector<Field> parseFields(std::string_view text);

class Layout {
   public:
    enum class Kind : std::uint8_t {
        Own = 0x30,    // what every table of our own is written as
        Plain = 0x03,  // level III, for programs that ask for a dBASE III table: C N D L only
    };

    // From a field list; names, widths and the number of fields are checked (DoesNotFit).
    explicit Layout(std::vector<Field> fields, Kind kind = Kind::Own);
    // From text, as parseFields() reads it.
    static std::shared_ptr<const Layout> parse(std::string_view text, Kind kind = Kind::Own);
    // From a table file. Tables of kinds that are not read throw UnknownKind, other files
    // NotATable, contradictions Damaged. `codes` names the fields that hold codes.
    static std::shared_ptr<const Layout> read(const File& file,
                                              const QList<QByteArray>& codes = {});

    const std::vector<Field>& fields() const { return fields_; }  // hidden ones left out
    const Field* find(QByteArrayView name) const;   // whatever the letter case; null if missing
    const Field& field(QByteArrayView name) const;  // throws Damaged if missing

    std::uint8_t version() const { return version_; }
    std::uint8_t flags() const { return flags_; }  // 0x01 structural index, 0x02 memo fields
    bool hasMemos() const;
    bool hasStructuralIndex() const { return flags_ & 0x01; }
    bool isOwnFamily() const { return version_ >= 0x30 && version_ <= 0x32; }
    int headerLength() const { return headerLength_; }
    int recordLength() const { return recordLength_; }
    const CodePage& codePage() const { return *codePage_; }
    Layout inCodePageOf(const Layout& other) const;  // this one, for texts that come from there
    const Field* nullFlags() const { return nullFlags_.width ? &nullFlags_ : nullptr; }

    // The header of a new table with `records` records, dated today.
    QByteArray headerBytes(std::uint32_t records, bool structuralIndex) const;

   private:
    Layout() = default;
    void place();  // offsets, record length, header length

    std::vector<Field> fields_;
    Field nullFlags_;
    std::uint8_t version_ = 0x30;
    std::uint8_t flags_ = 0;
    std::uint8_t codePageMark_ = 0x03;
    int headerLength_ = 0;
    int recordLength_ = 0;
    const CodePage* codePage_ = nullptr;
};

}  // namespace tables
