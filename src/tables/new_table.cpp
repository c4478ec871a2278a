#include "tables/new_table.h"

#include <QFile>
#include <QFileInfo>
#include <algorithm>

#include "tables/file.h"
#include "tables/place.h"
#include "tables/set_lock.h"
#include "tables/storage/memo_file.h"
#include "tables/storage/table_file.h"

namespace tables {

namespace {

constexpr std::size_t BlockSize = 1 << 18;
constexpr std::int64_t LargestSize = 0x40000000;  // behind it lie the lock bytes
constexpr char EndMark = 0x1A;

}  // namespace

NewTable::NewTable(const QString& path, std::shared_ptr<const Layout> layout, QByteArray header)
    : path_(path),
      belongsTo_(rightsFrom(path)),
      layout_(std::move(layout)),
      header_(std::move(header)) {
    end_ = layout_->headerLength();
    file_ = File::create(madeFor(path_), belongsTo_);
    if (layout_->hasMemos()) {
        const QString memos = madeFor(MemoFile::pathFor(path_, *layout_));
        memos_ =
            std::make_unique<MemoFile>(MemoFile::create(memos, belongsTo_), MemoFile::Kind::Fpt);
    }
}

NewTable::~NewTable() = default;

NewTable::Files::~Files() {
    for (const Replacement& file : *this)
        if (!file.source.isEmpty()) QFile::remove(file.source);
}

// Copies and backups of a set of tables take all files that begin with its name.
QString NewTable::madeFor(const QString& target) {
    const QFileInfo info(target);
    const QString made = info.path() + "/.~" + info.fileName();
    // What a killed program left; in use, it belongs to one that is at work.
    if (QFileInfo::exists(made)) {
        File::open(made, File::Access::ReadWrite, File::Sharing::Exclusive);
        removeFile(made);
    }
    files_.push_back({target, made});
    return made;
}

void NewTable::append(Record record) {
    for (const Field& field : layout_->fields()) {
        if (!field.isMemo()) continue;
        const auto content =
            field.type == 'G' ? MemoFile::Content::Object : MemoFile::Content::Text;
        record.setMemoBlock(field, memos_->append(record.memo(field), content));
    }
    block_ += record.bytes();
    ++count_;
    if (block_.size() >= BlockSize) writeBlock();
}

void NewTable::writeBlock() {
    if (end_ + std::int64_t(block_.size()) > LargestSize)
        throw TableError(Trouble::Full, path_, "the table has no more room");
    file_->write(end_, block_.data(), block_.size());
    end_ += std::int64_t(block_.size());
    block_.clear();
}

void NewTable::addIndex(const QString& path, const std::vector<TagSpec>& tags) {
    indexes_.push_back({path, tags});
}

void NewTable::dropFile(const QString& path) { files_.push_back({path, {}}); }

void NewTable::putInPlace(Table old) {
    block_ += EndMark;
    writeBlock();
    const QString structural = structuralIndexOf(path_);
    const bool isAnnounced = std::ranges::any_of(indexes_, [&](const Index& index) {
        return index.path.compare(structural, Qt::CaseInsensitive) == 0;
    });
    const QByteArray fresh = layout_->headerBytes(count_, isAnnounced);
    if (header_.isEmpty()) header_ = fresh;
    header_.replace(1, 7, fresh.mid(1, 7));  // date and number of records
    file_->write(0, header_.data(), std::size_t(header_.size()));
    file_.reset();
    memos_.reset();

    if (!indexes_.empty()) {
        const auto table = TableFile::open(
            files_.front().source, {.exclusive = true, .ask = false, .withIndex = false}, false);
        for (const Index& index : indexes_) {
            AllRecords records(*table);
            IndexFile::build(*File::create(madeFor(index.path), belongsTo_), layout_, index.tags,
                             records);
        }
    }
    if (!old && QFileInfo::exists(actualPath(path_)))
        throw TableError(Trouble::Failed, path_, "somebody else has made this table meanwhile");
    const TableSet set = setOf(path_);
    try {
        exchangeFiles(set, files_, std::move(old));
    } catch (const TableError&) {
        // Broken off in the middle, the exchange is finished by whoever opens the table next.
        if (hasSideFile(set)) files_.clear();
        throw;
    }
    files_.clear();
}

}  // namespace tables
