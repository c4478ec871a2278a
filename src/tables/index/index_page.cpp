#include "tables/index/index_page.h"

#include "tables/error.h"

namespace tables {

void TreeShape::damaged(const char* what) const {
    throw TableError(Trouble::Damaged, file->path(), QString::fromLatin1(what));
}

InteriorPage::InteriorPage(const TreeShape& tree, const char* page)
    : page_(page), keyLength_(tree.keyLength), count_(PageHead::count(page)) {
    if (PageHead::isLeaf(page)) tree.damaged("a leaf stands among the interior pages");
    if (count_ < 1 || count_ > capacity(keyLength_)) tree.damaged("an interior page miscounts");
}

int InteriorPage::find(const Sought& sought) const {
    int low = 0, high = count_;
    while (low < high) {
        const int middle = (low + high) / 2;
        const int order = std::string_view(at(middle), sought.key.size()).compare(sought.key);
        if (order < 0 || (order == 0 && record(middle) < sought.record))
            low = middle + 1;
        else
            high = middle;
    }
    return low;
}

void InteriorPage::putEntry(char* at, std::string_view key, RecordNumber record, PageOffset child) {
    std::memcpy(at, key.data(), key.size());
    qToBigEndian(record, at + key.size());
    qToBigEndian(child, at + key.size() + 4);
}

}  // namespace tables
