// The records of a table file, read without anything above the layout.
#pragma once

#include <QFile>
#include <memory>

#include "tables/file.h"
#include "tables/index/index_file.h"

namespace tables {

class TableBytes : public IndexFile::Source {
   public:
    explicit TableBytes(const QString& path) {
        const auto file = File::open(path, File::Access::Read);
        layout = Layout::read(*file);
        bytes_.resize(file->size() - layout->headerLength());
        file->read(layout->headerLength(), bytes_.data(), std::size_t(bytes_.size()));
        count = RecordNumber(bytes_.size() / layout->recordLength());
    }

    const char* record(RecordNumber number) const {
        return bytes_.constData() + qsizetype(number - 1) * layout->recordLength();
    }
    bool next(RecordNumber& number, const char*& bytes) override {
        if (at_ == count) return false;
        number = ++at_;
        bytes = record(number);
        return true;
    }
    void rewind() { at_ = 0; }

    std::shared_ptr<const Layout> layout;
    RecordNumber count = 0;

   private:
    QByteArray bytes_;
    RecordNumber at_ = 0;
};

}  // namespace tables
