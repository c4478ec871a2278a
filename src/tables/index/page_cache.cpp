#include "tables/index/page_cache.h"

#include <algorithm>
#include <bit>
#include <utility>

#include "tables/error.h"

namespace tables {

namespace {
constexpr std::int64_t LockByte = 0x7FFFFFFE;
constexpr std::int64_t LargestFile = 0x7FFFF000;  // stays in front of its lock bytes
constexpr int FreeAt = 4;                         // free list and counter in the file header

bool isNone(PageOffset page) { return page == 0 || page == NoPage; }
}  // namespace

File::Lock PageCache::lock(File::LockKind kind) {
    return file_.isExclusive() ? File::Lock() : file_.lock(LockByte, 1, kind);
}

File::Lock PageCache::open(File::LockKind kind) {
    giveBack();
    File::Lock lock = this->lock(kind);
    if (file_.isExclusive() && isKnown_) return lock;
    if (!readHead()) forget();
    isKnown_ = true;
    return lock;
}

bool PageCache::glance() {
    giveBack();
    isGlancing_ = isKnown_ && (file_.isExclusive() || readHead());
    if (!isGlancing_) forget();
    return isGlancing_;
}

bool PageCache::readHead() {
    char head[12];
    file_.read(0, head, sizeof head);
    const auto directory = qFromLittleEndian<quint32>(head);
    const auto free = qFromLittleEndian<quint32>(head + FreeAt);
    const auto counter = qFromBigEndian<quint32>(head + 8);
    const bool isSame = directory == directory_ && free == free_ && counter == counter_;
    directory_ = directory;
    free_ = free;
    counter_ = counter;
    return isSame;
}

// Memory that earlier operations have filled.
void PageCache::giveBack() {
    end_ = oldEnd_ = 0;
    if (used_ <= MostStretches) return;
    stretches_.clear();
    used_ = 0;
}

// With the block of this page read.
PageCache::Stretch& PageCache::stretch(PageOffset offset) {
    const std::size_t index = std::size_t(offset / StretchSize);
    if (index >= stretches_.size()) stretches_.resize(index + 1);
    auto& stretch = stretches_[index];
    if (!stretch) {
        stretch.reset(new Stretch);
        ++used_;
    }
    if (stretch->age != age_) {
        stretch->asked = stretch->read = stretch->changed = 0;
        stretch->age = age_;
    }
    const int page = int(offset % StretchSize / PageSize);
    if (stretch->asked >> page & 1) return *stretch;

    if (isGlancing_ && !lock_) {
        lock_ = lock(File::LockKind::Shared);
        if (!file_.isExclusive() && !readHead()) {
            forget();
            throw ChangedMeanwhile();
        }
    }
    constexpr std::size_t BlockSize = PagesInBlock * PageSize;
    const int first = page / PagesInBlock * PagesInBlock;
    char* bytes = stretch->bytes + first * PageSize;
    const std::size_t length =
        file_.readSome(std::int64_t(index) * StretchSize + first * PageSize, bytes, BlockSize);
    std::memset(bytes + length, 0, BlockSize - length);
    stretch->asked |= ((1u << PagesInBlock) - 1) << first;
    stretch->read |= ((1u << length / PageSize) - 1) << first;
    return *stretch;
}

const char* PageCache::page(PageOffset offset) {
    // Room is made for all pages of the file at once, and for no others.
    if (offset / StretchSize >= std::ssize(stretches_) && offset < LargestFile &&
        offset < file_.size())
        stretches_.resize(std::size_t(file_.size() / StretchSize) + 1);
    if (offset % PageSize == 0 && offset != 0 && offset / StretchSize < std::ssize(stretches_)) {
        Stretch& found = stretch(offset);
        const int place = int(offset % StretchSize / PageSize);
        if (found.read >> place & 1) return found.bytes + place * PageSize;
    }
    throw TableError(Trouble::Damaged, file_.path(), "a link leads to a page that is not there");
}

const char* PageCache::known(PageOffset offset) const {
    const std::size_t index = offset / StretchSize;
    if (offset % PageSize != 0 || index >= stretches_.size() || !stretches_[index]) return nullptr;
    const Stretch& found = *stretches_[index];
    const int place = int(offset % StretchSize / PageSize);
    return found.age == age_ && found.read >> place & 1 ? found.bytes + place * PageSize : nullptr;
}

char* PageCache::change(PageOffset offset) {
    char* bytes = const_cast<char*>(page(offset));
    const std::int64_t index = offset / StretchSize;
    Stretch& found = *stretches_[std::size_t(index)];
    if (found.changed == 0) changed_.push_back(index);
    found.changed |= 1u << (offset % StretchSize / PageSize);
    return bytes;
}

PageOffset PageCache::take() {
    PageOffset offset = free_;
    if (!isNone(offset)) {
        free_ = qFromLittleEndian<quint32>(page(offset));
    } else {
        if (end_ == 0) oldEnd_ = end_ = (file_.size() + PageSize - 1) / PageSize * PageSize;
        if (end_ >= LargestFile) throw TableError(Trouble::Full, file_.path(), "the index is full");
        offset = PageOffset(end_);
        end_ += PageSize;
        stretch(offset).read |= 1u << (offset % StretchSize / PageSize);
    }
    std::memset(change(offset), 0, PageSize);
    return offset;
}

void PageCache::release(PageOffset offset) {
    qToLittleEndian(free_, change(offset));
    free_ = offset;
}

void PageCache::writePages() {
    if (changed_.empty()) return;
    std::sort(changed_.begin(), changed_.end(), std::greater<>());
    if (end_ > oldEnd_) {
        writeFrom(oldEnd_);
        oldEnd_ = end_;
    }
    if (!isWritten_) {
        // Should we be stopped on the way, nobody may go on with the pages that he remembers, or take
        // a free one that is in use by now.
        writeHead(0);
        isWritten_ = true;
    }
    writeFrom(0);
    changed_.clear();
}

void PageCache::writeFrom(std::int64_t start) {
    for (const std::int64_t index : changed_) {
        Stretch& stretch = *stretches_[std::size_t(index)];
        const std::int64_t before =
            std::clamp<std::int64_t>((start - index * StretchSize) / PageSize, 0, PagesInStretch);
        const std::uint32_t wanted = before == PagesInStretch ? 0 : ~0u << before;
        while ((stretch.changed & wanted) != 0) {
            // Pages in between that have been read go along: they are what stands in the file.
            const int first = std::countr_zero(stretch.changed & wanted);
            const int known = std::countr_one(stretch.read >> first);
            const std::uint32_t run = known == 32 ? ~0u : ((1u << known) - 1) << first;
            const int last = 31 - std::countl_zero(stretch.changed & run);
            file_.write(index * StretchSize + first * PageSize, stretch.bytes + first * PageSize,
                        std::size_t(last - first + 1) * PageSize);
            stretch.changed &= ~run;
        }
    }
}

void PageCache::write() {
    writePages();
    if (isWritten_) writeHead(free_);
    isWritten_ = false;
}

void PageCache::writeHead(PageOffset firstFree) {
    char head[8];
    qToLittleEndian(firstFree, head);
    qToBigEndian(counter_ + 1, head + 4);
    file_.write(FreeAt, head, sizeof head);
    ++counter_;
}

void PageCache::forget() {
    ++age_;
    changed_.clear();
    isKnown_ = false;
}

void PageCache::abandon() {
    forget();
    free_ = 0;  // nobody knows which pages are in use
    if (std::exchange(isWritten_, false)) writeHead(free_);
}

void PageCache::trim() {
    if (used_ <= MostStretches) return;
    writePages();
    stretches_.clear();
    used_ = 0;
}

}  // namespace tables
