// One record in memory: its bytes as they stand in the table, read and set by typed fields.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tables/layout.h"
#include "tables/money.h"
#include "tables/value.h"

namespace tables {

class MemoFile;
class TableWork;

// The bytes of one record. A cursor lends those that it has read in a block; a copy has its own, and
// so has whoever changes them.
class RecordBytes {
   public:
    RecordBytes() = default;
    explicit RecordBytes(std::string own) : own_(std::move(own)) {}
    RecordBytes(const RecordBytes& other) : own_(other.data(), other.size()) {}
    RecordBytes(RecordBytes&&) noexcept = default;
    RecordBytes& operator=(const RecordBytes& other) {
        if (this != &other) own_.assign(other.data(), other.size()), lent_ = {};
        return *this;
    }
    RecordBytes& operator=(RecordBytes&&) noexcept = default;

    const char* data() const { return lent_.data() ? lent_.data() : own_.data(); }
    std::size_t size() const { return lent_.data() ? lent_.size() : own_.size(); }
    std::string& own() const {
        if (lent_.data()) own_ = std::exchange(lent_, {});
        return own_;
    }
    std::string& renew() { return lent_ = {}, own_; }  // to be filled with others
    void lend(std::string_view bytes) { lent_ = bytes; }

   private:
    mutable std::string own_;
    mutable std::string_view lent_;
};

using RecordNumber = std::uint32_t;  // from 1 in the order of entry; 0 is none

// Fields are found once, by Layout::field(), and handed in by reference; they must belong to this
// record's layout. Setting a value that has no room throws DoesNotFit and changes nothing.
class Record {
   public:
    Record() = default;
    // A new record with everything empty.
    explicit Record(std::shared_ptr<const Layout> layout);
    // One that stands in a table, with its memos. It keeps their file open, and Windows neither replaces
    // nor erases an open file.
    Record(std::shared_ptr<const Layout> layout, RecordNumber number, std::string_view bytes,
           std::shared_ptr<const MemoFile> memos = {});

    const Layout& layout() const { return *layout_; }
    RecordNumber number() const { return number_; }
    bool isDeleted() const { return bytes_.size() != 0 && *bytes_.data() == '*'; }

    // Reading. Trailing blanks of texts are gone; a memo is fetched from its file, its lines end in
    // "\n". Other fields give their plain characters.
    QString text(const Field& field) const;
    // A blank counts as 0; unreadable throws Damaged. Rounded where the field has more decimals.
    Money money(const Field& field) const;
    Decimal number(const Field& field) const;
    std::int64_t integer(const Field& field) const;
    QDate date(const Field& field) const;  // invalid when empty
    QDateTime time(const Field& field) const;
    bool flag(const Field& field) const;
    bool isBlank(const Field& field) const;     // told from a stored 0 or false
    bool isReadable(const Field& field) const;  // false: lost by overflow, or not of its type
    // Missing when blank (numbers, dates, flags) or null; an unreadable number throws Damaged.
    Value value(const Field& field) const;
    Value readableValue(const Field& field) const;  // the same, but missing when unreadable
    // As stored, without trailing blanks; for keys and fast comparisons.
    std::string_view stored(const Field& field) const;

    // Setting. Characters that the code page lacks throw DoesNotFit, so do texts that are too long.
    void set(const Field& field, const QString& text);
    void set(const Field& field, const char* text) { set(field, QString::fromUtf8(text)); }
    void set(const Field& field, Money amount) { set(field, amount.toDecimal()); }
    void set(const Field& field, const Decimal& number);
    void set(const Field& field, std::int64_t number) { set(field, Decimal(number, 0)); }
    void set(const Field& field, int number) { set(field, Decimal(number, 0)); }
    void set(const Field& field, QDate date);
    void set(const Field& field, const QDateTime& time);
    void set(const Field& field, bool flag);
    void set(const Field& field, const Value& value);
    void clear(const Field& field);
    // The same bytes that a field of this type and width has in another record, readable or not.
    void copy(const Field& field, const Record& from, const Field& source);
    void markDeleted(bool deleted = true) { bytes_.own()[0] = deleted ? '*' : ' '; }

    // The bytes in the table, deletion byte first. Memos that were set but not yet written stand
    // apart: their blocks are known only once the memo file has them.
    const std::string& bytes() const { return bytes_.own(); }
    struct PendingMemo {
        int field;  // Field::index
        QByteArray text;
    };
    const std::vector<PendingMemo>& pendingMemos() const { return memos_; }

    // The bytes of a memo, stored or pending.
    QByteArray memo(const Field& field) const;
    // The first block of a stored memo, 0 without one. Setting it ends a pending memo.
    std::uint32_t memoBlock(const Field& field) const;
    void setMemoBlock(const Field& field, std::uint32_t block);

   private:
    friend class TableFile;
    friend class TableWork;
    friend bool sameValue(const Record& a, const Record& b, const Field& field);
    const char* at(const Field& field) const { return bytes_.data() + field.offset; }
    char* at(const Field& field) { return bytes_.own().data() + field.offset; }
    bool nullFlag(int bit) const;
    void setNullFlag(int bit, bool on);
    void setMemo(const Field& field, QByteArray text);

    std::shared_ptr<const Layout> layout_;
    std::shared_ptr<const MemoFile> memoFile_;
    RecordNumber number_ = 0;
    RecordBytes bytes_;
    std::vector<PendingMemo> memos_;
};

// Do two records of one layout hold the same value in a field (pending memos included)?
bool sameValue(const Record& a, const Record& b, const Field& field);

}  // namespace tables
