#include "tables/index/index_file.h"

#include <algorithm>

#include "tables/error.h"
#include "tables/index/index_trees.h"
#include "tables/storage/buffer.h"

namespace tables {

namespace {

constexpr int LongestStoredKey = 240;
constexpr int PoolSize = 512;

std::string_view withoutPadding(std::string_view text) {
    text = text.substr(0, text.find('\0'));
    while (!text.empty() && text.back() == ' ')
        text.remove_suffix(1);
    while (!text.empty() && text.front() == ' ')
        text.remove_prefix(1);
    return text;
}

QByteArray bytesOf(std::string_view text) { return {text.data(), qsizetype(text.size())}; }

}  // namespace

TagHeader TagHeader::read(const char* bytes, const File& file) {
    const auto number = [bytes](int at) { return int(qFromLittleEndian<quint16>(bytes + at)); };
    const auto text = [&](int place, int length) {
        if (number(place) + number(length) > PoolSize)
            throw TableError(Trouble::Damaged, file.path(), "the texts of a tag have no end");
        return bytesOf(withoutPadding({bytes + 512 + number(place), std::size_t(number(length))}));
    };
    TagHeader header;
    header.root = qFromLittleEndian<quint32>(bytes);
    header.keyLength = number(12);
    header.options = std::uint8_t(bytes[14]);
    const std::string_view order = withoutPadding({bytes + 494, 8});
    header.isSortedByBytes = order.empty() || order == "MACHINE";
    header.spec.key = text(508, 510);
    if (header.options & Filtered) header.spec.filter = text(504, 506);
    header.spec.descending = number(502) != 0;
    header.spec.unique = header.options & Unique;
    if (header.keyLength < 1 || header.keyLength > LongestStoredKey)
        throw TableError(Trouble::Damaged, file.path(), "a tag has an impossible key length");
    return header;
}

void TagHeader::write(char* bytes) const {
    const auto put = [bytes](int at, qsizetype number) {
        qToLittleEndian(quint16(number), bytes + at);
    };
    qToLittleEndian(root, bytes);
    put(12, keyLength);
    bytes[14] = char(options);
    bytes[15] = 1;
    std::memset(bytes + 494, 0, 8);
    put(502, spec.descending);
    put(504, spec.key.size() + 1);
    put(506, spec.filter.size() + 1);
    put(508, 0);
    put(510, spec.key.size() + 1);
    std::memset(bytes + 512, 0, PoolSize);
    std::memcpy(bytes + 512, spec.key.data(), std::size_t(spec.key.size()));
    std::memcpy(bytes + 512 + spec.key.size() + 1, spec.filter.data(),
                std::size_t(spec.filter.size()));
}

const Tree& IndexFile::Trees::of(const Tag& tag, std::size_t place) {
    Tree& tree = ofTags[place];
    if (tree.age != pages.age()) {
        tree.root = qFromLittleEndian<quint32>(pages.page(tag.header));
        if (!PageHead::isRoot(pages.page(tree.root))) tree.shape.damaged("a tag has lost its root");
        tree.age = pages.age();
    }
    return tree;
}

IndexFile::IndexFile(std::unique_ptr<File> file, std::shared_ptr<const Layout> layout)
    : file_(std::move(file)), layout_(std::move(layout)), trees_(new Trees(*file_)) {}

IndexFile::~IndexFile() = default;

std::unique_ptr<IndexFile> IndexFile::open(std::unique_ptr<File> file,
                                           std::shared_ptr<const Layout> layout) {
    std::unique_ptr<IndexFile> index(new IndexFile(std::move(file), std::move(layout)));
    index->lock(File::LockKind::Shared);
    return index;
}

File::Lock IndexFile::lock(File::LockKind kind) {
    Trees& trees = *trees_;
    File::Lock lock = trees.pages.open(kind);
    if (trees.age != trees.pages.age()) {
        const std::string_view page(trees.pages.page(trees.pages.directory()), PageSize);
        if (trees.directoryPage != page || trees.directory.root != trees.pages.directory())
            readTags();
        trees.age = trees.pages.age();
    }
    return lock;
}

void IndexFile::readTags() {
    Trees& trees = *trees_;
    PageCache& pages = trees.pages;
    trees.directory = {{TagNameLength, ' ', file_.get()}, pages.directory()};
    std::vector<Tag> tags;
    visitEntries(pages, trees.directory, {}, [&](std::string_view name, RecordNumber header) {
        tags.emplace_back();
        tags.back().spec.name = bytesOf(withoutPadding(name));
        if (tags.back().spec.name.isEmpty()) trees.directory.shape.damaged("a tag has no name");
        tags.back().header = header;
        return true;
    });
    std::sort(tags.begin(), tags.end(),
              [](const Tag& a, const Tag& b) { return a.header < b.header; });

    trees.ofTags.clear();
    for (Tag& tag : tags) {
        char bytes[HeaderSize];
        std::memcpy(bytes, pages.page(tag.header), PageSize);
        std::memcpy(bytes + PageSize, pages.page(tag.header + PageSize), PageSize);
        TagHeader header = TagHeader::read(bytes, *file_);
        header.spec.name = tag.spec.name;
        tag.spec = header.spec;
        tag.keyLength = header.keyLength;
        const auto view = [](const QByteArray& text) {
            return std::string_view(text.data(), std::size_t(text.size()));
        };
        if (header.isSortedByBytes)
            tag.key = KeyExpression::compile(view(tag.spec.key), layout_, tag.keyLength);
        if (!tag.spec.filter.isEmpty()) {
            tag.filter = KeyExpression::compile(view(tag.spec.filter), layout_);
            if (tag.filter && tag.filter->type() != KeyType::Logical) tag.filter.reset();
        }
        trees.ofTags.push_back(
            {{tag.keyLength, tag.key ? tag.key->fill() : ' ', file_.get()}, header.root});
    }
    trees.directoryPage.assign(pages.page(pages.directory()), PageSize);
    tags_ = std::move(tags);
    ++trees.tagsRead;
}

int IndexFile::find(QByteArrayView name) const {
    for (std::size_t i = 0; i < tags_.size(); ++i)
        if (name.compare(tags_[i].spec.name, Qt::CaseInsensitive) == 0) return int(i);
    return -1;
}

std::uint32_t IndexFile::changeCounter() const { return trees_->pages.counter(); }

std::uint64_t IndexFile::othersChanges() {
    PageCache& pages = trees_->pages;
    if (pages.glance())
        pages.close();
    else
        lock(File::LockKind::Shared);
    return pages.age();
}

RecordNumber IndexFile::entries(int place) {
    const File::Lock lock = this->lock(File::LockKind::Shared);
    const Tree& tree = trees_->of(tags_.at(std::size_t(place)), std::size_t(place));
    constexpr std::size_t FirstBlock = 8 * PageSize, LargestBlock = 128 * PageSize;
    Buffer block;
    std::int64_t begin = 0, end = 0;  // of what is in it
    std::size_t size = FirstBlock;
    std::int64_t leavesLeft = file_->size() / PageSize;  // links may lead in a circle
    RecordNumber entries = 0;
    for (PageOffset leaf = findLeaf(trees_->pages, tree, {}); leaf != NoPage; --leavesLeft) {
        if (leavesLeft == 0) tree.shape.damaged("leaves have no end");
        if (leaf < begin || leaf + PageSize > end) {
            // A tag that was built at once lies in one piece.
            const bool isNext = leaf > begin && leaf < end + std::int64_t(FirstBlock);
            size = isNext ? std::min(4 * size, LargestBlock) : FirstBlock;
            begin = leaf;
            end = begin + std::int64_t(file_->readSome(begin, block.data(), size));
            if (leaf + PageSize > end) tree.shape.damaged("a link leads out of the file");
        }
        const char* const page = block.data() + (leaf - begin);
        entries += RecordNumber(LeafPage(tree.shape, page).count());
        leaf = PageHead::right(page);
    }
    return entries;
}

bool IndexFile::holds(RecordNumber number, const char* bytes) {
    for (int tag = 0; tag < int(tags_.size()); ++tag)
        if (!holds(tag, number, bytes)) return false;
    return true;
}

bool IndexFile::holds(int place, RecordNumber number, const char* bytes) {
    const File::Lock lock = this->lock(File::LockKind::Shared);
    return holdsLocked(std::size_t(place), number, bytes);
}

bool IndexFile::holdsFirst(RecordNumber many, Source& records) {
    const File::Lock lock = this->lock(File::LockKind::Shared);
    RecordNumber number;
    const char* bytes;
    while (records.next(number, bytes) && number <= many)
        for (std::size_t tag = 0; tag < tags_.size(); ++tag)
            if (!holdsLocked(tag, number, bytes)) return false;
    return true;
}

bool IndexFile::holdsLocked(std::size_t place, RecordNumber number, const char* bytes) {
    const Tag& tag = tags_.at(place);
    if (!tag.isUnderstood() || tag.spec.unique) return true;
    if (tag.filter && !tag.filter->isTrue(bytes)) return true;
    std::string key(std::size_t(tag.keyLength), '\0');
    tag.key->evaluate(bytes, key.data());
    const Tree& tree = trees_->of(tag, place);
    const Sought entry{key, number};
    return tag.key->type() == KeyType::Time ? storedTimeKey(trees_->pages, tree, entry).has_value()
                                            : holdsEntry(trees_->pages, tree, entry);
}

}  // namespace tables
