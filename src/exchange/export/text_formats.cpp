#include <algorithm>

#include "exchange/export/export_formats.h"
#include "tables/text.h"

namespace exchange {

using tables::Field;
using tables::Record;

namespace {

class TextFormat : public ExportFormat {
   public:
    explicit TextFormat(ExportFields fields) : fields_(std::move(fields)) {}
    QByteArray finish() override { return std::move(bytes_); }

   protected:
    // These two are valid until the next call.
    QByteArrayView textOf(const Record& record, const Field& field) {
        const tables::CodePage& windows = tables::CodePage::windows();
        if (&record.layout().codePage() == &windows && !field.isCode) return record.stored(field);
        return converted_ = windows.toBytes(record.text(field));
    }
    QByteArrayView numberOf(const Record& record, const Field& field) {
        const tables::Decimal number = field.decimals == 2
                                           ? record.money(field).toDecimal()
                                           : tables::Decimal(record.integer(field), 0);
        return {digits_, number.toDigits(digits_)};
    }

    const ExportFields fields_;
    QByteArray bytes_;

   private:
    QByteArray converted_;
    tables::Decimal::Digits digits_;
};

class CommaSeparated : public TextFormat {
   public:
    explicit CommaSeparated(ExportFields fields) : TextFormat(std::move(fields)) {
        for (const Field* field : fields_)
            bytes_ += field->name.toLower() + ',';
        endLine();
    }

    void add(const Record& record) override {
        for (const Field* field : fields_) {
            if (field->isNumber())
                bytes_.append(numberOf(record, *field));
            else if (field->isText())
                addQuoted(textOf(record, *field));
            else if (const QDate date = record.date(*field); date.isValid())
                bytes_ += QByteArray::number(100 + date.month()).mid(1) + '/' +
                          QByteArray::number(100 + date.day()).mid(1) + '/' +
                          QByteArray::number(date.year());
            bytes_ += ',';
        }
        endLine();
    }

   private:
    void addQuoted(QByteArrayView text) {
        bytes_ += '"';
        if (std::ranges::find(text, '"') == text.end())
            bytes_.append(text);
        else
            bytes_ += text.toByteArray().replace('"', "\"\"");
        bytes_ += '"';
    }
    void endLine() { bytes_.back() = '\r', bytes_ += '\n'; }  // in the place of the last comma
};

class FixedWidth : public TextFormat {
   public:
    using TextFormat::TextFormat;

    void add(const Record& record) override {
        const qsizetype begin = bytes_.size();
        for (const Field* field : fields_) {
            const bool isNumber = field->isNumber();
            const QByteArrayView value =
                isNumber ? numberOf(record, *field) : textOf(record, *field);
            const qsizetype blanks = field->width - value.size();
            if (blanks < 0) {  // an older release has given up the cents to make room
                bytes_.append(QByteArrayView(record.bytes()).sliced(field->offset, field->width));
                continue;
            }
            if (isNumber) bytes_.append(blanks, ' ');
            bytes_.append(value);
            if (!isNumber) bytes_.append(blanks, ' ');
        }
        std::replace_if(
            bytes_.begin() + begin, bytes_.end(), [](char byte) { return quint8(byte) < ' '; },
            ' ');
        bytes_ += "\r\n";
    }
};

}  // namespace

std::unique_ptr<ExportFormat> commaSeparatedFormat(ExportFields fields) {
    return std::make_unique<CommaSeparated>(std::move(fields));
}

std::unique_ptr<ExportFormat> fixedWidthFormat(ExportFields fields) {
    return std::make_unique<FixedWidth>(std::move(fields));
}

}  // namespace exchange
