// The pages of one index file that are in memory, and the lock under which they count.
//
// Other programs change the file too. Whoever works on it holds its lock byte; what is in memory from
// an earlier time counts only while the change counter and the free list in the file header stand
// where they stood.
#pragma once

#include <memory>
#include <vector>

#include "tables/index/index_page.h"

namespace tables {

class PageCache {
   public:
    explicit PageCache(File& file) : file_(file) {}

    // Takes the lock for one operation and looks whether others have written. No lock is needed in a
    // file that is open exclusively. Pages handed out earlier are no longer valid.
    File::Lock open(File::LockKind kind);
    // The lock alone, for a file that may not be readable.
    File::Lock lock(File::LockKind kind);

    // Begins to read without a lock: pages in memory count while the file header says so. False when
    // others have written, or nothing is known yet: open() it then. The lock is taken when a page has
    // to be fetched; if others have written by then, ChangedMeanwhile is thrown and the reader begins
    // again. Ends with close().
    bool glance();
    void close() {
        isGlancing_ = false;
        lock_.release();
    }
    struct ChangedMeanwhile {};

    // The directory's root and the first free page, as the file header has them.
    PageOffset directory() const { return directory_; }
    PageOffset firstFree() const { return free_; }
    std::uint32_t counter() const { return counter_; }
    // Rises whenever what was in memory counts no more.
    std::uint64_t age() const { return age_; }

    // A page, followed by PageMargin readable bytes. Valid until the next open(). Damaged when the
    // file has no such page.
    const char* page(PageOffset offset);
    // Without the lock: a page as it was when the lock was held last; null when it is not in memory.
    const char* known(PageOffset offset) const;
    // A page to be written to; it reaches the file with write().
    char* change(PageOffset offset);
    PageOffset take();  // a page of zeros, from the free list or from the end of the file
    void release(PageOffset offset);  // to the free list

    // Writes changed pages, with the counter raised before and after them. What makes the file longer
    // comes first: when the disk is full, nothing that others see has changed.
    void write();
    void writeHead(PageOffset firstFree);  // the free list, and the counter raised
    void abandon();  // drops the changes; what trim() has written already is made known to others
    void forget();   // everything in memory

    // Between two steps of a long operation: gives memory back when there is too much in use.
    // Changed pages are written then, ahead of the rest.
    void trim();

   private:
    // Calls to the system cost more than bytes: neighbouring pages are read in blocks, and written
    // together as far as a stretch reaches.
    static constexpr int PagesInStretch = 32, PagesInBlock = 8;
    static constexpr std::int64_t StretchSize = PagesInStretch * PageSize;
    static constexpr std::size_t MostStretches = 512;  // 8 MB
    struct Stretch {
        std::uint64_t age = 0;    // of what is in it; older than the cache's: nothing is
        std::uint32_t asked = 0;  // a bit for each page of the blocks that were asked for
        std::uint32_t read = 0;   // a bit for each page that is there
        std::uint32_t changed = 0;
        char bytes[StretchSize + PageMargin];
    };
    bool readHead();  // answers whether it is as it was
    void giveBack();
    Stretch& stretch(PageOffset offset);
    void writePages();
    void writeFrom(std::int64_t start);  // changed pages from this offset on

    File& file_;
    PageOffset directory_ = 0;
    PageOffset free_ = 0;
    std::uint32_t counter_ = 0;
    bool isGlancing_ = false;
    File::Lock lock_;          // while glancing
    bool isKnown_ = false;     // has the file header been read?
    std::int64_t end_ = 0;     // of the file, rounded up; 0: not asked for yet
    std::int64_t oldEnd_ = 0;  // before pages were added that are not written yet
    bool isWritten_ = false;   // some changed pages, without the free list
    std::uint64_t age_ = 1;
    std::size_t used_ = 0;
    std::vector<std::unique_ptr<Stretch>> stretches_;
    std::vector<std::int64_t> changed_;  // stretches
};

}  // namespace tables
