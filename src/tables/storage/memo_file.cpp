#include "tables/storage/memo_file.h"

#include <QFileInfo>
#include <QtEndian>
#include <cstring>

#include "tables/error.h"
#include "tables/file.h"

namespace tables {

namespace {

constexpr int HeaderLength = 512;  // in a .dbt, this is the first block
constexpr int NewBlockSize = 64;
constexpr int MemoHead = 8;  // kind and length, in both forms that have them
constexpr std::int64_t LockByte = 0x40000000;
constexpr char EndOfText = 0x1A;

}  // namespace

MemoFile::Kind MemoFile::kindOf(const Layout& layout) {
    switch (layout.version()) {
        case 0x83:
        case 0xFB:
            return Kind::DbtThree;
        case 0x8B:
        case 0xCB:
            return Kind::DbtFour;
        default:
            return Kind::Fpt;
    }
}

QString MemoFile::pathFor(const QString& table, const Layout& layout) {
    const QString extension = QFileInfo(table).suffix();
    const bool isBackup = extension.compare("bak", Qt::CaseInsensitive) == 0;
    QString memo = isBackup ? ".tbk" : kindOf(layout) == Kind::Fpt ? ".fpt" : ".dbt";
    if (extension != extension.toLower()) memo = memo.toUpper();
    return table.chopped(extension.isEmpty() ? 0 : extension.size() + 1) + memo;
}

MemoFile::MemoFile(std::unique_ptr<File> file, Kind kind) : file_(std::move(file)), kind_(kind) {
    uchar header[24];
    file_->read(0, header, kind == Kind::DbtFour ? sizeof header : 8);
    switch (kind) {
        case Kind::Fpt:
            blockSize_ = std::max<int>(1, qFromBigEndian<quint16>(header + 6));
            break;
        case Kind::DbtThree:
            blockSize_ = HeaderLength;
            break;
        case Kind::DbtFour:
            blockSize_ = qFromLittleEndian<quint16>(header + 20);
            break;
    }
    if (blockSize_ == 0) blockSize_ = HeaderLength;
}

MemoFile::~MemoFile() = default;

std::unique_ptr<File> MemoFile::create(const QString& path, const QString& belongsTo) {
    std::unique_ptr<File> file = File::create(path, belongsTo);
    char header[HeaderLength] = {};
    qToBigEndian<quint32>(HeaderLength / NewBlockSize, header);
    qToBigEndian<quint16>(NewBlockSize, header + 6);
    file->write(0, header, sizeof header);
    return file;
}

QByteArray MemoFile::read(std::uint32_t block) const {
    if (block == 0) return {};
    const auto damaged = [&]() -> TableError {
        return {Trouble::Damaged, file_->path(), "a memo lies outside the file"};
    };
    std::int64_t start = std::int64_t(block) * blockSize_;
    const std::int64_t size = file_->size();
    if (start < HeaderLength || start >= size) throw damaged();

    uchar head[MemoHead] = {};
    const std::size_t there = file_->readSome(start, head, sizeof head);
    std::int64_t length = 0;
    if (kind_ == Kind::Fpt) {
        length = qFromBigEndian<quint32>(head + 4);
    } else if (qFromBigEndian<quint32>(head) == 0xFFFF0800) {
        length = std::int64_t(qFromLittleEndian<quint32>(head + 4)) - MemoHead;
    } else {
        QByteArray text;
        for (char part[HeaderLength]; start < size; start += HeaderLength) {
            const std::size_t got = file_->readSome(start, part, sizeof part);
            const void* end = std::memchr(part, EndOfText, got);
            text.append(part, end ? static_cast<const char*>(end) - part : qsizetype(got));
            if (end) break;
        }
        return text;
    }
    if (there < sizeof head || length < 0 || length > size - start - MemoHead) throw damaged();
    QByteArray text(length, Qt::Uninitialized);
    file_->read(start + MemoHead, text.data(), std::size_t(length));
    return text;
}

std::uint32_t MemoFile::append(const QByteArray& text, Content content) {
    if (text.isEmpty()) return 0;
    if (kind_ != Kind::Fpt)
        throw TableError(Trouble::ReadOnly, file_->path(), "memo files of this kind are only read");

    File::Lock lock;
    if (!file_->isExclusive()) lock = file_->lock(LockByte, 1, File::LockKind::Exclusive);
    uchar next[4];
    file_->read(0, next, sizeof next);
    const quint32 block = qFromBigEndian<quint32>(next);
    const std::int64_t start = std::int64_t(block) * blockSize_;
    if (start < HeaderLength || start > file_->size() + blockSize_)
        throw TableError(Trouble::Damaged, file_->path(), "the next free block lies elsewhere");
    const std::int64_t blocks = (MemoHead + text.size() + blockSize_ - 1) / blockSize_;
    if (start + blocks * blockSize_ > LockByte)
        throw TableError(Trouble::Full, file_->path(),
                         "the memo file has reached its largest size");

    QByteArray memo(blocks * blockSize_, '\0');
    qToBigEndian<quint32>(quint32(content), memo.data());
    qToBigEndian<quint32>(quint32(text.size()), memo.data() + 4);
    std::memcpy(memo.data() + MemoHead, text.data(), std::size_t(text.size()));
    // The header last: a broken-off write then costs nothing but room.
    file_->write(start, memo.data(), std::size_t(memo.size()));
    qToBigEndian<quint32>(quint32(block + blocks), next);
    file_->write(0, next, sizeof next);
    return block;
}

}  // namespace tables
