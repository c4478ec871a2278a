#include "tables/layout.h"

#include <QDate>
#include <QtEndian>
#include <algorithm>

#include "tables/error.h"
#include "tables/file.h"

namespace tables {

namespace {

constexpr int HeadLength = 32;        // of the header's fixed part, and of a field descriptor
constexpr int ContainerLength = 263;  // behind the field list of the 0x30 family
constexpr char EndOfFields = 0x0D;
constexpr int MostFields = 255;
constexpr int LongestRecord = 65500;

constexpr std::uint8_t MayBeNull = 0x02, Binary = 0x04, AutoIncrement = 0x0C;  // field flags
constexpr std::uint8_t HasIndex = 0x01, HasMemos = 0x02;                       // table flags

// Widths that follow from the type; 0 where they are free.
int fixedWidth(char type) {
    switch (type) {
        case 'L':
            return 1;
        case 'I':
            return 4;
        case 'D':
        case 'T':
        case 'B':
        case 'Y':
            return 8;
        default:
            return 0;
    }
}

QByteArray upperName(QByteArrayView name) { return name.toByteArray().trimmed().toUpper(); }

[[noreturn]] void refuseLayout(const QByteArray& field, const char* why) {
    throw TableError(Trouble::DoesNotFit, {}, QString::fromLatin1(field + ": " + why));
}

void checkNewField(Field& field, Layout::Kind kind) {
    field.name = upperName(field.name);
    const auto isNameCharacter = [](char c) {
        return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
    };
    if (field.name.isEmpty() || field.name.size() > 10 ||
        !std::all_of(field.name.begin(), field.name.end(), isNameCharacter))
        refuseLayout(field.name, "a field name has 1 to 10 letters, digits and underscores");
    const char* types = kind == Layout::Kind::Own ? "CNFDLTIBYMG" : "CNDL";
    if (!std::strchr(types, field.type) || !field.type)
        refuseLayout(field.name, "no table is written with fields of this type");

    if (const int width = fixedWidth(field.type)) field.width = width;
    if (field.isMemo()) field.width = 4;
    if (field.type == 'Y') field.decimals = 4;
    if (!field.isNumber() && field.type != 'B' && field.type != 'Y') field.decimals = 0;
    if (field.type == 'C' && (field.width < 1 || field.width > 254))
        refuseLayout(field.name, "a text has 1 to 254 characters");
    if (field.isNumber() && (field.width < 1 || field.width > 20 || field.decimals < 0 ||
                             (field.decimals > 0 && field.decimals > field.width - 2)))
        refuseLayout(field.name,
                     "a number has 1 to 20 places, with room for a digit and the point");
    field.flags = field.type == 'T' || field.type == 'I' || field.type == 'B' || field.type == 'Y'
                      ? Binary
                      : 0;
    field.nullBit = field.lengthBit = -1;
    field.nextNumber = field.numberStep = 0;
}

[[noreturn]] void fail(const File& file, Trouble trouble, const char* why) {
    throw TableError(trouble, file.path(), why);
}

}  // namespace

Layout::Layout(std::vector<Field> fields, Kind kind)
    : fields_(std::move(fields)), version_(std::uint8_t(kind)), codePage_(&CodePage::windows()) {
    if (kind == Kind::Plain) codePageMark_ = 0;
    if (fields_.empty() || fields_.size() > MostFields)
        throw TableError(Trouble::DoesNotFit, {}, "a table has 1 to 255 fields");
    for (Field& field : fields_) {
        checkNewField(field, kind);
        if (find(field.name) != &field) refuseLayout(field.name, "two fields have this name");
        if (field.isMemo()) flags_ |= HasMemos;
    }
    place();
    if (recordLength_ > LongestRecord)
        throw TableError(Trouble::DoesNotFit, {}, "the fields are too long for one record");
    headerLength_ = HeadLength * (1 + int(fields_.size())) + 1;
    if (isOwnFamily()) headerLength_ += ContainerLength;
}

void Layout::place() {
    int offset = 1;
    for (std::size_t i = 0; i < fields_.size(); ++i) {
        fields_[i].index = int(i);
        fields_[i].offset = offset;
        offset += fields_[i].width;
    }
    recordLength_ = offset;
}

std::vector<Field> parseFields(std::string_view text) {
    std::vector<Field> fields;
    const QByteArray list = QByteArray::fromRawData(text.data(), qsizetype(text.size()));
    for (qsizetype at = 0; at < list.size();) {
        // The comma between width and decimals is no end of a field.
        const qsizetype bracket = list.indexOf('(', at);
        qsizetype end = list.indexOf(',', at);
        if (end < 0) end = list.size();
        if (bracket >= 0 && bracket < end) end = list.indexOf(')', bracket) + 1;
        QByteArray words = list.mid(at, end - at).simplified();
        words.replace('(', ' ').replace(')', ' ').replace(',', ' ');
        const QList<QByteArray> parts = words.simplified().split(' ');
        if (end <= at || parts.size() < 2 || parts.size() > 4 || parts[1].size() != 1)
            refuseLayout(words, "not understood as name, type and width");
        Field field{.name = parts[0], .type = parts[1].toUpper()[0]};
        if (parts.size() > 2) field.width = parts[2].toInt();
        if (parts.size() > 3) field.decimals = parts[3].toInt();
        // A double has no width to choose; its one number says how many decimals are shown.
        if (parts.size() == 3 && field.type == 'B') field.decimals = field.width;
        fields.push_back(field);
        at = list.indexOf(',', end);
        at = at < 0 ? list.size() : at + 1;
    }
    return fields;
}

std::shared_ptr<const Layout> Layout::parse(std::string_view text, Kind kind) {
    return std::make_shared<const Layout>(parseFields(text), kind);
}

std::shared_ptr<const Layout> Layout::read(const File& file, const QList<QByteArray>& codes) {
    QByteArray header(HeadLength, '\0');
    if (file.readSome(0, header.data(), HeadLength) < HeadLength)
        fail(file, Trouble::NotATable, "shorter than the header of a table");

    std::shared_ptr<Layout> layout(new Layout);
    const std::uint8_t version = layout->version_ = std::uint8_t(header[0]);
    switch (version) {
        case 0x30:
        case 0x31:
        case 0x32:
        case 0x03:
        case 0x83:
        case 0x8B:
        case 0xF5:
        case 0x43:
        case 0x63:
        case 0xCB:
        case 0xFB:
            break;
        case 0x02:
        case 0x04:
        case 0x8C:
            fail(file, Trouble::UnknownKind, "a table of a kind that is not read");
        default:
            fail(file, Trouble::NotATable, "not a table");
    }
    const int headerLength = layout->headerLength_ = qFromLittleEndian<quint16>(header.data() + 8);
    const int recordLength = layout->recordLength_ = qFromLittleEndian<quint16>(header.data() + 10);
    layout->flags_ = std::uint8_t(header[28]);
    if (!layout->isOwnFamily()) layout->flags_ &= HasIndex;
    layout->codePageMark_ = std::uint8_t(header[29]);
    layout->codePage_ = &CodePage::byMark(layout->codePageMark_);
    // Any text can begin like a table, but hardly with a date in the next bytes.
    const bool isDated = std::uint8_t(header[2]) <= 12 && std::uint8_t(header[3]) <= 31;
    const Trouble contradiction = isDated ? Trouble::Damaged : Trouble::NotATable;
    if (headerLength < 2 * HeadLength || recordLength < 2)
        fail(file, Trouble::NotATable, "not a table");

    header.resize(headerLength);
    const std::size_t there = file.readSome(0, header.data(), std::size_t(headerLength));
    std::memset(header.data() + there, 0, std::size_t(headerLength) - there);

    // The list ends at its end mark, which some writers leave out or replace, or with the header.
    std::vector<Field> fields;
    int nullFlagsAt = -1;
    int wideWidths = 1;
    for (int at = HeadLength; at + HeadLength <= headerLength; at += HeadLength) {
        const char* descriptor = header.constData() + at;
        if (std::uint8_t(descriptor[0]) <= ' ') break;
        Field field;
        field.name = upperName(QByteArray(descriptor, qsizetype(qstrnlen(descriptor, 11))));
        field.type = descriptor[11];
        field.width = std::uint8_t(descriptor[16]);
        field.decimals = std::uint8_t(descriptor[17]);
        if (layout->isOwnFamily()) {
            field.flags = std::uint8_t(descriptor[18]);
            if ((field.flags & AutoIncrement) == AutoIncrement) {
                field.nextNumber = qFromLittleEndian<quint32>(descriptor + 19);
                field.numberStep = std::uint8_t(descriptor[23]);
            }
        }
        const bool isLetter = (field.type >= 'A' && field.type <= 'Z') || field.type == '0' ||
                              field.type == '@' || field.type == '+';
        if (!isLetter) fail(file, contradiction, "the field list is damaged");
        if (!std::strchr("CNFDLTIBYMGVQWP0", field.type))
            fail(file, isDated ? Trouble::UnknownKind : Trouble::NotATable,
                 "a field of a kind that is not read");
        // Binary memos of level IV tables have the letter of a double.
        if (field.type == 'B' && field.width == 10) field.type = 'G';
        const int fixed = fixedWidth(field.type);
        if ((fixed && field.width != fixed) ||
            (field.isMemo() && field.width != 4 && field.width != 10))
            fail(file, contradiction, "a field's width does not go with its type");
        if (field.type == '0') nullFlagsAt = int(fields.size());
        wideWidths += field.width + (field.type == 'C' ? 256 * field.decimals : 0);
        fields.push_back(field);
    }
    if (fields.empty()) fail(file, Trouble::NotATable, "not a table");
    if (there < std::size_t(headerLength)) fail(file, contradiction, "the header is cut off");

    // Texts wider than 255 keep the rest of their width where numbers have their decimals; other
    // writers leave rubbish there.
    layout->fields_ = std::move(fields);
    layout->place();
    const bool isWide = layout->recordLength_ != recordLength && wideWidths == recordLength;
    for (Field& field : layout->fields_) {
        if (isWide && field.type == 'C') field.width += 256 * field.decimals;
        if (!field.isNumber() && field.type != 'B' && field.type != 'Y') field.decimals = 0;
        field.isCode = codes.contains(field.name);
    }
    layout->place();
    if (layout->recordLength_ > recordLength)
        fail(file, contradiction, "the fields are longer than a record");
    layout->recordLength_ = recordLength;  // what is left is filling

    if (nullFlagsAt >= 0) {
        layout->nullFlags_ = layout->fields_[std::size_t(nullFlagsAt)];
        layout->fields_.erase(layout->fields_.begin() + nullFlagsAt);
        const int bits = 8 * layout->nullFlags_.width;
        int bit = 0;
        for (std::size_t i = 0; i < layout->fields_.size(); ++i) {
            Field& field = layout->fields_[i];
            field.index = int(i);
            if ((field.type == 'V' || field.type == 'Q') && bit < bits) field.lengthBit = bit++;
            if ((field.flags & MayBeNull) && bit < bits) field.nullBit = bit++;
        }
    }
    return layout;
}

const Field* Layout::find(QByteArrayView name) const {
    for (const Field& field : fields_)
        if (field.name.compare(name, Qt::CaseInsensitive) == 0) return &field;
    return nullptr;
}

const Field& Layout::field(QByteArrayView name) const {
    if (const Field* found = find(name)) return *found;
    throw TableError(Trouble::Damaged, {},
                     "the table has no field " + QString::fromLatin1(name.toByteArray()));
}

Layout Layout::inCodePageOf(const Layout& other) const {
    Layout layout = *this;
    layout.codePageMark_ = other.codePageMark_;
    layout.codePage_ = other.codePage_;
    return layout;
}

bool Layout::hasMemos() const {
    return std::any_of(fields_.begin(), fields_.end(),
                       [](const Field& field) { return field.isMemo(); });
}

QByteArray Layout::headerBytes(std::uint32_t records, bool structuralIndex) const {
    QByteArray header(headerLength_, '\0');
    const QDate today = QDate::currentDate();
    header[0] = char(version_);
    header[1] = char(today.year() % 100);
    header[2] = char(today.month());
    header[3] = char(today.day());
    qToLittleEndian<quint32>(records, header.data() + 4);
    qToLittleEndian<quint16>(quint16(headerLength_), header.data() + 8);
    qToLittleEndian<quint16>(quint16(recordLength_), header.data() + 10);
    header[28] = char((flags_ & ~HasIndex) | (structuralIndex ? HasIndex : 0));
    header[29] = char(codePageMark_);

    std::vector<const Field*> all;
    for (const Field& field : fields_)
        all.push_back(&field);
    if (nullFlags()) all.push_back(&nullFlags_);
    std::sort(all.begin(), all.end(),
              [](const Field* a, const Field* b) { return a->offset < b->offset; });
    char* descriptor = header.data() + HeadLength;
    for (const Field* field : all) {
        std::memcpy(descriptor, field->name.constData(),
                    std::min<std::size_t>(10, field->name.size()));
        descriptor[11] = field->type;
        if (isOwnFamily() || version_ == 0xF5)
            qToLittleEndian<quint32>(quint32(field->offset), descriptor + 12);
        descriptor[16] = char(field->width & 0xFF);
        descriptor[17] = char(field->type == 'C' ? field->width >> 8 : field->decimals);
        if (isOwnFamily()) {
            descriptor[18] = char(field->flags);
            qToLittleEndian<quint32>(field->nextNumber, descriptor + 19);
            descriptor[23] = char(field->numberStep);
        }
        descriptor += HeadLength;
    }
    if (descriptor < header.data() + headerLength_) *descriptor = EndOfFields;
    return header;
}

}  // namespace tables
