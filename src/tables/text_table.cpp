#include "tables/text_table.h"

#include <QDate>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStringDecoder>
#include <optional>

#include "tables/error.h"
#include "tables/file.h"
#include "tables/structure.h"
#include "tables/table.h"
#include "tables/unit.h"

namespace tables {

namespace {

// In every header, so that a build can be repeated.
constexpr char Dated[] = {26, 1, 1};

// A line with the indented ones below it.
struct Entry {
    int line;
    QString text;
    QStringList below;
};

QStringList divided(const QString& text) {
    QStringList cells{""};
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (text[i] == '\\' && text.mid(i + 1, 1) == "|")
            cells.last() += text[++i];
        else if (text[i] == '|')
            cells.append("");
        else
            cells.last() += text[i];
    }
    return cells;
}

QString withoutCommonIndent(const QStringList& lines) {
    qsizetype indent = lines.first().size();
    for (const QString& line : lines) {
        const auto first =
            std::find_if(line.begin(), line.end(), [](QChar c) { return !c.isSpace(); });
        if (first != line.end()) indent = std::min<qsizetype>(indent, first - line.begin());
    }
    QStringList shorter;
    for (const QString& line : lines)
        shorter.append(line.mid(indent));
    return shorter.join('\n');
}

class Parser {
   public:
    Parser(const QString& name, const KnownFields& known) : name_(name), known_(known) {}

    TextTable parse(const QByteArray& utf8) {
        for (const Entry& entry : entries(utf8)) {
            line_ = entry.line;
            try {
                take(entry);
            } catch (const TableError& error) {
                fail(error.detail);
            }
        }
        if (!table_.layout) fail("no line \"fields:\"");
        return std::move(table_);
    }

   private:
    [[noreturn]] void fail(const QString& what) const {
        throw TextTableError(
            QString("%1:%2: %3").arg(name_, QString::number(line_), what).toStdString());
    }

    QList<Entry> entries(const QByteArray& utf8) {
        QList<Entry> entries;
        int blank = 0;
        for (QByteArray bytes : utf8.split('\n')) {
            ++line_;
            if (bytes.endsWith('\r')) bytes.chop(1);
            QStringDecoder decoder(QStringDecoder::Utf8);
            const QString text = decoder(bytes);
            if (decoder.hasError()) fail("not written in UTF-8");
            if (text.trimmed().isEmpty()) {
                ++blank;
            } else if (text[0].isSpace()) {
                if (entries.isEmpty()) fail("an indented line without one above it");
                const QStringList cells = divided(text);
                if (cells.size() > 1) fail("a row begins without blanks, if need be with a bar");
                while (blank-- > 0 && !entries.last().below.isEmpty())
                    entries.last().below.append("");
                entries.last().below.append(cells.first());
                blank = 0;
            } else {
                if (!text.startsWith('#')) entries.append({line_, text, {}});
                blank = 0;
            }
        }
        return entries;
    }

    void take(const Entry& entry) {
        QStringList cells = divided(entry.text);
        const qsizetype colon = entry.text.indexOf(':');
        if (cells.size() == 1 && colon > 0) {
            const QString name = entry.text.first(colon).trimmed();
            const QString value =
                (entry.text.mid(colon + 1).trimmed() + ' ' + entry.below.join(' ')).simplified();
            if (takeSetting(name, value)) return;
        }
        if (!table_.layout) fail("the first line is \"fields:\"");
        for (QString& cell : cells)
            cell = cell.trimmed();
        if (cells.size() != columns_.size())
            fail(QString("%1 values for %2 columns").arg(cells.size()).arg(columns_.size()));
        if (!entry.below.isEmpty()) {
            QString& last = cells.last();
            if (!last.isEmpty()) last += '\n';
            last += withoutCommonIndent(entry.below);
            if (!columns_.last().first()->isMemo()) last = last.simplified();
        }
        Record record = below_;
        for (qsizetype i = 0; i < cells.size(); ++i)
            for (const Field* field : columns_[i])
                set(record, *field, cells[i]);
        table_.records.push_back(record);
    }

    bool takeSetting(const QString& name, const QString& value) {
        if (name == "fields") {
            if (table_.layout) fail("the fields are known already");
            const QByteArray fields = known_.value(value, value.toLatin1());
            table_.layout = Layout::parse({fields.data(), std::size_t(fields.size())});
            below_ = Record(table_.layout);
            for (const Field& field : table_.layout->fields())
                columns_.append({&field});
        } else if (name == "tag") {
            const qsizetype equals = value.indexOf('=');
            const QString key = value.mid(equals + 1).trimmed();
            table_.tags.push_back(
                {.name = value.first(equals < 0 ? value.size() : equals).trimmed().toLatin1(),
                 .key = key.toLatin1()});
        } else if (name == "columns") {
            columns_.clear();
            for (const QString& column : value.split(',')) {
                columns_.append(QList<const Field*>());
                for (const QString& name : column.trimmed().split(' '))
                    columns_.last().append(&field(name));
            }
        } else if (const Field* known =
                       table_.layout ? table_.layout->find(name.toUtf8()) : nullptr;
                   known && QString::fromLatin1(known->name) == name) {
            set(below_, *known, value);
        } else {
            return false;
        }
        return true;
    }

    const Field& field(const QString& name) const {
        if (!table_.layout) fail("the first line is \"fields:\"");
        const Field* field = table_.layout->find(name.toUtf8());
        if (!field) fail("no field " + name);
        return *field;
    }

    void set(Record& record, const Field& field, const QString& text) const {
        const auto refuse = [&](const char* what) {
            fail(QString("%1 holds no %2: %3").arg(QString::fromLatin1(field.name), what, text));
        };
        if (text.isEmpty()) {
            record.clear(field);
        } else if (field.isText() || field.isMemo()) {
            record.set(field, text);
        } else if (field.type == 'L') {
            if (text != "yes" && text != "no") refuse("yes or no");
            record.set(field, text == "yes");
        } else if (field.type == 'D') {
            const QDate date = QDate::fromString(text, "yyyy-MM-dd");
            if (!date.isValid()) refuse("date like 2024-12-31");
            record.set(field, date);
        } else if (field.type == 'T') {
            const QDateTime time = QDateTime::fromString(text, "yyyy-MM-dd HH:mm:ss");
            if (!time.isValid()) refuse("time like 2024-12-31 14:30:00");
            record.set(field, time);
        } else {
            const std::optional<Decimal> number = Decimal::parse(text);
            if (!number) refuse("number");
            if (number->decimals() > field.decimals && field.type != 'B')
                refuse("so many decimals");
            record.set(field, *number);
        }
    }

    const QString name_;
    const KnownFields& known_;
    int line_ = 0;
    TextTable table_;
    QList<QList<const Field*>> columns_;  // and the fields that each one fills
    Record below_;                        // what holds for the rows below
};

}  // namespace

TextTable TextTable::parse(const QByteArray& utf8, const QString& name, const KnownFields& known) {
    return Parser(name, known).parse(utf8);
}

TextTable TextTable::read(const QString& path, const KnownFields& known) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        throw TextTableError((path + ": " + file.errorString()).toStdString());
    return parse(file.readAll(), path, known);
}

void TextTable::write(const QString& path) const {
    const QFileInfo target(path);
    for (const QString& suffix : {target.suffix(), QString("fpt"), QString("cdx")})
        removeFile(actualPath(target.dir().filePath(target.completeBaseName() + '.' + suffix)));
    createTable(path, *layout, tags);
    {
        const Table table(path);
        Unit::run(table, [&](Unit& unit) {
            for (const Record& record : records)
                unit.append(table, record);
        });
    }
    File::open(path)->write(1, Dated, sizeof Dated);
}

}  // namespace tables
