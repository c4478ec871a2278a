#include "tables/units/side_file.h"

#include <QFile>
#include <QFileInfo>
#include <cstring>

#include "tables/error.h"

namespace tables {

namespace {

constexpr char Mark[] = "ZVUNIT1\n";
constexpr std::size_t StateAt = 8;
constexpr std::size_t LengthAt = 9;
constexpr std::size_t ContentAt = 21;
constexpr RecordNumber MostRecords = 1'000'000'000;

QByteArray nameOf(const QString& path) { return QFileInfo(path).fileName().toUtf8(); }

class Writer {
   public:
    template <class Number>
    void number(Number value) {
        for (std::size_t i = 0; i < sizeof value; ++i)
            bytes_.append(char(value >> (8 * i)));
    }
    void bytes(std::string_view text) { bytes_.append(text.data(), qsizetype(text.size())); }
    void text(const QByteArray& text) {
        number(std::uint16_t(text.size()));
        bytes_.append(text);
    }
    QByteArray& written() { return bytes_; }

   private:
    QByteArray bytes_;
};

// The checksum was right before this reads anything. But others write to the folder, too: whatever a
// side file says, it leads nowhere outside the tables, and nowhere outside the folder.
class Reader {
   public:
    Reader(const QByteArray& content, std::size_t at, const QString& path)
        : content_(content), at_(at), path_(path) {}

    void expect(bool isPossible) const {
        if (!isPossible)
            throw TableError(Trouble::Damaged, path_,
                             "the note of an open unit contradicts itself");
    }
    std::string_view bytes(std::size_t length) {
        expect(length <= std::size_t(content_.size()) - at_);
        at_ += length;
        return {content_.constData() + at_ - length, length};
    }
    template <class Number>
    Number number() {
        Number value = 0;
        const std::string_view stored = bytes(sizeof value);
        for (std::size_t i = 0; i < sizeof value; ++i)
            value |= Number(Number(std::uint8_t(stored[i])) << (8 * i));
        return value;
    }
    // Of things that take up so many bytes each, or more.
    std::size_t count(std::size_t smallest) {
        const std::size_t count = number<std::uint32_t>();
        expect(count <= (std::size_t(content_.size()) - at_) / smallest);
        return count;
    }
    QByteArray text() {
        const std::string_view stored = bytes(number<std::uint16_t>());
        return {stored.data(), qsizetype(stored.size())};
    }
    // The full path of a file beside this one; empty for none.
    QString fileBeside() {
        const QString name = QString::fromUtf8(text());
        expect(name != "." && name != ".." && !name.contains(QChar('\0')) && !name.contains('/'));
#ifdef Q_OS_WIN
        expect(!name.contains('\\') && !name.contains(':'));
#endif
        return name.isEmpty() ? name : QFileInfo(path_).path() + '/' + name;
    }

   private:
    const QByteArray& content_;
    std::size_t at_;
    const QString& path_;
};

QByteArray written(const Note& note) {
    Writer out;
    out.bytes({Mark, StateAt});
    out.number(std::uint8_t(note.state));
    out.number(std::uint32_t(0));
    out.number(std::uint64_t(0));

    out.number(std::uint32_t(note.tables.size()));
    for (const Note::Table& table : note.tables) {
        out.text(nameOf(table.path));
        out.number(std::uint32_t(table.recordLength));
        out.number(table.count);
        out.number(std::uint16_t(table.fields.size()));
        for (const Note::Field& field : table.fields) {
            out.text(field.name);
            out.number(std::uint16_t(field.offset));
            out.number(std::uint16_t(field.width));
            out.number(std::uint8_t(field.namesRecord));
        }
        out.number(std::uint32_t(table.values.size()));
        for (const Note::Value& value : table.values) {
            out.number(value.number);
            out.number(std::uint16_t(value.field));
            out.bytes(value.before);
            out.bytes(value.after);
        }
        out.number(std::uint32_t(table.appended.size() / std::size_t(table.recordLength)));
        out.bytes(table.appended);
    }
    out.number(std::uint32_t(note.exchange.size()));
    for (const Replacement& file : note.exchange) {
        out.text(nameOf(file.target));
        out.text(nameOf(file.source));
    }

    QByteArray& bytes = out.written();
    const std::size_t length = std::size_t(bytes.size()) - ContentAt;
    Writer head;
    head.number(std::uint32_t(length));
    head.number(SideFile::checksum(bytes.constData() + ContentAt, length));
    bytes.replace(qsizetype(LengthAt), head.written().size(), head.written());
    bytes.append(qsizetype(note.tables.size()), '-');
    return std::move(bytes);
}

Note::Table readTable(Reader& in) {
    Note::Table table;
    table.path = in.fileBeside();
    table.recordLength = in.number<std::int32_t>();
    table.count = in.number<RecordNumber>();
    in.expect(table.recordLength > 0 && table.count <= MostRecords);
    table.fields.resize(in.number<std::uint16_t>());
    for (Note::Field& field : table.fields) {
        field.name = in.text();
        field.offset = in.number<std::uint16_t>();
        field.width = in.number<std::uint16_t>();
        field.namesRecord = in.number<std::uint8_t>() != 0;
        in.expect(field.offset + field.width <= table.recordLength);
    }
    table.values.resize(in.count(6));
    for (Note::Value& value : table.values) {
        value.number = in.number<RecordNumber>();
        value.field = in.number<std::uint16_t>();
        in.expect(value.number > 0 && value.field < int(table.fields.size()));
        const auto width = std::size_t(table.fields[std::size_t(value.field)].width);
        value.before = in.bytes(width);
        value.after = in.bytes(width);
    }
    const auto length = std::size_t(table.recordLength);
    table.appended = in.bytes(in.count(length) * length);
    return table;
}

Note read(const QByteArray& content, const QString& path) {
    Reader in(content, ContentAt, path);
    Note note;
    for (std::size_t left = in.count(1); left > 0; --left)
        note.tables.push_back(readTable(in));
    for (std::size_t left = in.count(4); left > 0; --left) {
        Replacement file;
        file.target = in.fileBeside();
        file.source = in.fileBeside();
        in.expect(!file.target.isEmpty());
        note.exchange.push_back(std::move(file));
    }
    for (Note::Table& table : note.tables) {
        const char progress = in.bytes(1).front();
        table.isBegun = progress != '-' && progress != 'n';
        table.isAppended = progress == 'A';
        table.isDecided = progress == 'n' || progress == 'c';
    }
    return note;
}

bool isComplete(const QByteArray& content, const QString& path) {
    if (std::size_t(content.size()) < ContentAt || !content.startsWith(Mark)) return false;
    Reader head(content, LengthAt, path);
    const std::size_t length = head.number<std::uint32_t>();
    const std::uint64_t sum = head.number<std::uint64_t>();
    return std::size_t(content.size()) >= ContentAt + length &&
           SideFile::checksum(content.constData() + ContentAt, length) == sum;
}

}  // namespace

std::uint64_t SideFile::checksum(const char* bytes, std::size_t length) {
    std::uint64_t sum = 14695981039346656037u + length;
    for (std::size_t i = 0; i < length; i += 8) {
        std::uint64_t word = 0;
        std::memcpy(&word, bytes + i, std::min<std::size_t>(8, length - i));
        sum = (sum ^ word) * 1099511628211u;
        sum ^= sum >> 29;
    }
    return sum;
}

SideFile SideFile::create(const TableSet& set, const Note& note, Flush flush) {
    const QByteArray content = written(note);
    const QString& path = set.sideFile;
    // Whoever can write to the tables can undo the unit, or finish the exchange.
    SideFile side(File::create(path, set.owner));
    try {
        side.marksAt_ = content.size() - qsizetype(note.tables.size());
        side.file_->write(0, content.constData(), std::size_t(content.size()));
        if (flush == Flush::Now) {
            side.file_->flush();
            flushFolderOf(path);
        }
    } catch (...) {
        try {
            side.remove();
        } catch (const TableError&) {  // what stays is not complete, or has nothing to undo
        }
        throw;
    }
    return side;
}

void SideFile::renew(const Note& note) {
    const QByteArray content = written(note);
    file_->write(0, content.constData(), std::size_t(content.size()));
    file_->flush();
}

void SideFile::clear() {
    try {
        file_->truncate(0);
    } catch (const TableError&) {
        removeFile(file_->path());
    }
}

std::optional<SideFile> SideFile::open(const QString& path) {
    std::unique_ptr<File> file;
    try {
        file = File::open(path, File::Access::ReadWrite, File::Sharing::Exclusive);
    } catch (const TableError& error) {
        if (error.trouble == Trouble::NotFound) return {};
        throw;
    }
    SideFile side(std::move(file));
    side.content_.resize(qsizetype(side.file_->size()));
    side.file_->read(0, side.content_.data(), std::size_t(side.content_.size()));
    if (isComplete(side.content_, path)) {
        side.note_ = read(side.content_, path);
        side.note_->state = Note::State(side.content_[qsizetype(StateAt)]);
        side.marksAt_ = side.content_.size() - qsizetype(side.note_->tables.size());
    }
    return side;
}

void SideFile::mark(std::size_t table, char progress) {
    file_->write(marksAt_ + std::int64_t(table), &progress, 1);
}

void SideFile::decide(const std::vector<bool>& isAppended) {
    QByteArray marks;
    for (std::size_t i = 0; i < isAppended.size(); ++i) {
        Note::Table& table = note_->tables[i];
        table.isAppended = isAppended[i];
        table.isBegun |= isAppended[i];
        marks += table.isAppended ? 'A' : table.isBegun ? 'c' : 'n';
    }
    file_->write(marksAt_, marks.constData(), std::size_t(marks.size()));
    file_->flush();
}

void SideFile::setState(Note::State state) {
    const char stored = char(state);
    file_->write(StateAt, &stored, 1);
}

void SideFile::setFailed() {
    setState(Note::State::Failed);
    file_->flush();
}

void SideFile::remove() {
    const QString path = file_->path();
    try {
        file_->truncate(0);  // should the removal fail, it says nothing any more
    } catch (const TableError&) {
    }
    try {
        removeFile(path);  // while it is ours: the next moment another's may have this name
        file_.reset();
    } catch (const TableError&) {  // some systems remove no open file
        file_.reset();
        removeFile(path);
    }
}

}  // namespace tables
