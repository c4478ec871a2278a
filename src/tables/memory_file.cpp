#include "tables/memory_file.h"

#include <QFileInfo>
#include <QRandomGenerator>
#include <QtEndian>
#include <bit>
#include <cmath>
#include <cstring>
#include <limits>

#include "tables/error.h"
#include "tables/file.h"
#include "tables/place.h"
#include "tables/text.h"

namespace tables {

namespace {

constexpr int VariableHeadLength = 32;
constexpr int ShortName = 10;
constexpr int LongestName = 128;
constexpr int LongestText = 65533;             // with its closing 0 still two bytes of length
constexpr std::int64_t LargestFile = 1 << 24;  // nobody saves more; the rest counts as damage
constexpr char End = 0x1A;
constexpr qint64 SecondsOfDay = 86400;

bool isNameCharacter(char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_';
}

bool isName(QByteArrayView name) {
    return !name.isEmpty() && std::all_of(name.begin(), name.end(), isNameCharacter);
}

char typeLetter(char stored) { return stored & 0x7F; }

Value dateValue(double days) {
    if (!(days > 0 && days < 1e7)) return QDate();
    return QDate::fromJulianDay(qint64(days));
}

Value timeValue(double days) {
    if (!(days > 0 && days < 1e7)) return QDateTime();
    const qint64 seconds = std::llround(days * SecondsOfDay);
    return QDateTime(QDate::fromJulianDay(seconds / SecondsOfDay),
                     QTime::fromMSecsSinceStartOfDay(int(seconds % SecondsOfDay) * 1000));
}

// Walks through the bytes; everything it cannot make sense of ends the reading.
class Reader {
   public:
    explicit Reader(QByteArrayView bytes) : bytes_(bytes) {}

    struct Found {
        QByteArray name;
        Value value;
        bool older = false;
        bool isArray = false;
    };

    std::optional<Found> next(bool inArray = false) {
        if (!isRecordAt(at_)) return {};
        const qsizetype head = at_;
        const char stored = bytes_[head + 11];
        Found found{nameAt(head), {}, (stored & 0x80) != 0, false};
        char type = typeLetter(stored);
        at_ += VariableHeadLength;
        if (type >= 'a') {
            if (!has(2)) return {};
            const int length = number<quint16>(at_);
            at_ += 2;
            if (!has(length)) return {};
            found.name = bytes_.sliced(at_, length).toByteArray();
            if (!isName(found.name)) return {};
            at_ += length;
            type = char(type - 'a' + 'A');
        }
        found.name = found.name.toUpper();
        switch (type) {
            case 'C': {
                const qsizetype length = textLength(head);
                if (length == 0) return {};
                const QByteArrayView text = bytes_.sliced(at_, length - 1);
                found.value = CodePage::windows().toText({text.data(), std::size_t(text.size())});
                at_ += length;
                return found;
            }
            case 'L':
                if (!has(1)) return {};
                found.value = bytes_[at_++] != 0;
                return found;
            case 'N':
            case 'D':
            case 'T': {
                if (!has(8)) return {};
                const double stored = std::bit_cast<double>(number<quint64>(at_));
                at_ += 8;
                if (type == 'N' && !std::isfinite(stored)) return {};
                found.value = type == 'N'   ? Value(stored)
                              : type == 'D' ? dateValue(stored)
                                            : timeValue(stored);
                return found;
            }
            case 'A': {  // nobody asks for one, but others may stand behind it
                if (inArray || !has(4)) return {};
                const int rows = number<quint16>(at_), columns = number<quint16>(at_ + 2);
                at_ += 4;
                for (qint64 left = qint64(rows) * std::max(columns, 1); left > 0; --left)
                    if (!next(true)) return {};
                found.isArray = true;
                return found;
            }
            default:
                return {};
        }
    }

   private:
    bool has(qsizetype length) const { return length <= bytes_.size() - at_; }

    template <class T>
    T number(qsizetype at) const {
        return qFromLittleEndian<T>(bytes_.data() + at);
    }

    QByteArray nameAt(qsizetype at) const {
        const QByteArrayView name = bytes_.sliced(at, ShortName + 1);
        return QByteArray(name.data(), qstrnlen(name.data(), ShortName + 1));
    }

    bool isRecordAt(qsizetype at) const {
        if (bytes_.size() - at < VariableHeadLength) return false;
        return isName(nameAt(at)) && std::strchr("CNLDTAYHcnldtayh", typeLetter(bytes_[at + 11])) &&
               typeLetter(bytes_[at + 11]);
    }

    // With the closing 0; 0 when there is no such text. Two ways of storing lengths above 255 are
    // known; the right one leads to something that makes sense.
    qsizetype textLength(qsizetype head) const {
        const qsizetype ways[] = {number<quint16>(head + 16),
                                  qFromBigEndian<quint32>(bytes_.data() + head + 13)};
        const auto isText = [&](qsizetype length) {
            return length > 0 && has(length) && bytes_[at_ + length - 1] == 0;
        };
        for (const qsizetype length : ways) {
            if (!isText(length)) continue;
            const qsizetype after = at_ + length;
            if (after == bytes_.size() || bytes_[after] == End || isRecordAt(after)) return length;
        }
        return isText(ways[0]) ? ways[0] : 0;
    }

    QByteArrayView bytes_;
    qsizetype at_ = 0;
};

template <class T>
void append(QByteArray& bytes, T number) {
    const T stored = qToLittleEndian(number);
    bytes.append(reinterpret_cast<const char*>(&stored), sizeof stored);
}

void append(QByteArray& bytes, double number) { append(bytes, std::bit_cast<quint64>(number)); }

double daysOf(const QDate& date) { return date.isValid() ? double(date.toJulianDay()) : 0; }

double daysOf(const QDateTime& time) {
    if (!time.isValid()) return 0;
    const qint64 seconds = time.time().msecsSinceStartOfDay() / 1000;
    return daysOf(time.date()) + double(seconds) / SecondsOfDay;
}

// What stands behind the head, and what the head says of it.
struct Stored {
    char type;
    quint16 size;
    QByteArray bytes;
};

struct Store {
    Stored operator()(std::monostate) const {
        throw TableError(Trouble::DoesNotFit, path, QString::fromLatin1(name) + " has no value");
    }
    Stored operator()(const QString& text) const {
        bool lost = false;
        QByteArray bytes = CodePage::windows().toBytes(text, &lost);
        if (lost || bytes.size() > LongestText)
            throw TableError(Trouble::DoesNotFit, path,
                             QString("%1 cannot hold this text").arg(QString::fromLatin1(name)));
        bytes.append('\0');
        return {'C', quint16(bytes.size()), bytes};
    }
    Stored operator()(const Decimal& number) const {
        Stored stored = (*this)(number.toDouble());
        stored.size |= quint16(number.decimals() << 8);
        return stored;
    }
    Stored operator()(double number) const { return eightBytes('N', 10, number); }
    Stored operator()(const QDate& date) const { return eightBytes('D', 0, daysOf(date)); }
    Stored operator()(const QDateTime& time) const { return eightBytes('T', 0, daysOf(time)); }
    Stored operator()(bool flag) const { return {'L', 1, QByteArray(1, char(flag))}; }

    static Stored eightBytes(char type, quint16 size, double number) {
        Stored stored{type, size, {}};
        append(stored.bytes, number);
        return stored;
    }

    const QString& path;
    const QByteArray& name;
};

}  // namespace

MemoryFile MemoryFile::read(const QString& path) {
    const auto file = File::open(actualPath(path), File::Access::Read);
    QByteArray bytes(std::min(file->size(), LargestFile), Qt::Uninitialized);
    bytes.truncate(qsizetype(file->readSome(0, bytes.data(), std::size_t(bytes.size()))));
    return parse(bytes);
}

MemoryFile MemoryFile::parse(QByteArrayView bytes) {
    MemoryFile memory;
    Reader reader(bytes);
    while (auto found = reader.next())
        if (!found->isArray) memory.variables_.push_back({found->name, found->value, found->older});
    return memory;
}

void MemoryFile::write(const QString& path) const {
    QByteArray bytes;
    for (const Variable& variable : variables_) {
        const Stored stored = std::visit(Store{path, variable.name}, variable.value);
        const bool isLong = variable.name.size() > ShortName;
        bytes.append(variable.name.first(std::min<qsizetype>(variable.name.size(), ShortName))
                         .leftJustified(ShortName + 1, '\0'));
        bytes.append(isLong ? char(stored.type - 'A' + 'a') : stored.type);
        bytes.append(4, '\0');
        append(bytes, stored.size);
        bytes.append(7, '\0');
        bytes.append('\x03');
        bytes.append(6, '\0');
        if (isLong) {
            append(bytes, quint16(variable.name.size()));
            bytes.append(variable.name);
        }
        bytes.append(stored.bytes);
    }
    bytes.append(End);

    const QString target = actualPath(path);
    const QString beside =
        QFileInfo(target).path() +
        QString("/~%1.tmp").arg(QRandomGenerator::global()->generate64(), 16, 16, QChar('0'));
    try {
        auto file = File::create(beside, rightsFrom(target));
        file->write(0, bytes.constData(), std::size_t(bytes.size()));
        file->flush();
        file.reset();  // some systems rename no open file
        renameOver(beside, target);
    } catch (...) {
        removeFile(beside);
        throw;
    }
    flushFolderOf(target);
}

const Value* MemoryFile::find(QByteArrayView name) const {
    const QByteArray wanted = name.toByteArray().toUpper();
    const Value* found = nullptr;
    for (const Variable& variable : variables_)
        if (variable.name == wanted) found = &variable.value;
    if (found || wanted.size() <= ShortName) return found;
    for (const Variable& variable : variables_) {
        if (!variable.older || variable.name != wanted.first(ShortName)) continue;
        if (found) return nullptr;  // two names that began alike: nobody knows which is which
        found = &variable.value;
    }
    return found;
}

QString MemoryFile::text(QByteArrayView name, const QString& fallback) const {
    const Value* found = find(name);
    const QString* text = found ? std::get_if<QString>(found) : nullptr;
    return text ? *text : fallback;
}

double MemoryFile::number(QByteArrayView name, double fallback) const {
    const Value* found = find(name);
    if (!found) return fallback;
    if (const auto* number = std::get_if<double>(found)) return *number;
    if (const auto* number = std::get_if<Decimal>(found)) return number->toDouble();
    return fallback;
}

Money MemoryFile::money(QByteArrayView name) const {
    const double cents = number(name) * 100;
    constexpr double Largest = 9e17;
    return Money::fromCents(std::abs(cents) < Largest ? std::llround(cents) : 0);
}

bool MemoryFile::flag(QByteArrayView name, bool fallback) const {
    const Value* found = find(name);
    const bool* flag = found ? std::get_if<bool>(found) : nullptr;
    return flag ? *flag : fallback;
}

QDate MemoryFile::date(QByteArrayView name) const {
    const Value* found = find(name);
    const QDate* date = found ? std::get_if<QDate>(found) : nullptr;
    return date ? *date : QDate();
}

QDateTime MemoryFile::time(QByteArrayView name) const {
    const Value* found = find(name);
    const QDateTime* time = found ? std::get_if<QDateTime>(found) : nullptr;
    return time ? *time : QDateTime();
}

void MemoryFile::put(QByteArrayView name, const Value& value) {
    const QByteArray stored = name.toByteArray().toUpper();
    if (!isName(stored) || stored.size() > LongestName)
        throw TableError(Trouble::DoesNotFit, {}, "no name for a variable: " + QString(stored));
    for (Variable& variable : variables_) {
        if (variable.name != stored) continue;
        variable = {stored, value, false};
        return;
    }
    variables_.push_back({stored, value, false});
}

}  // namespace tables
