// Writes an index from its table: into a new file, or in place while others have it open.
#include <QScopeGuard>
#include <algorithm>
#include <set>

#include "tables/error.h"
#include "tables/index/index_trees.h"
#include "tables/index/key_collector.h"
#include "tables/index/tree_builder.h"

namespace tables {

namespace {

constexpr PageOffset DirectoryRoot = 2 * PageSize;
constexpr int CounterAt = 8;

// Writes the tree of a tag except for its root.
void buildTree(KeyCollector& keys, std::size_t tag, const File& file, PageWriter& pages,
               char* root) {
    const TreeShape shape{keys.keyLength(tag), keys.fill(tag), &file};
    TreeBuilder builder(shape, pages);
    keys.inOrder(tag, [&](const char* key, RecordNumber record) { builder.add(key, record); });
    builder.finish(root);
}

TagHeader headerOf(const TagSpec& spec, const KeyCollector& keys, std::size_t tag) {
    TagHeader header;
    header.spec = spec;
    header.keyLength = keys.keyLength(tag);
    if (spec.unique) header.options |= TagHeader::Unique;
    if (keys.mayBeNull(tag)) header.options |= TagHeader::Nullable;
    if (!spec.filter.isEmpty()) header.options |= TagHeader::Filtered;
    return header;
}

// Writes the tree of names except for its root. Names are sorted, whatever the order of the tags.
void buildDirectory(std::vector<std::pair<QByteArray, PageOffset>> tags, const File& file,
                    PageWriter& pages, char* root) {
    for (auto& [name, header] : tags)
        name = name.toUpper().leftJustified(TagNameLength, ' ');
    std::sort(tags.begin(), tags.end());
    const TreeShape shape{TagNameLength, ' ', &file};
    TreeBuilder builder(shape, pages, LeafPage::Room);
    for (const auto& [name, header] : tags)
        builder.add(name.constData(), header);
    builder.finish(root);
}

// A whole index, from the start of the file. Answers where it ends. The headers of the tags stand
// together, because opening the index reads them all.
PageOffset writeAll(File& file, const std::vector<TagSpec>& tags, KeyCollector& keys,
                    std::uint32_t counter) {
    PageWriter pages(file, DirectoryRoot + PageSize);
    std::vector<std::pair<QByteArray, PageOffset>> names;
    for (const TagSpec& tag : tags)
        names.emplace_back(tag.name, pages.nextHeader());

    std::vector<char> headers(tags.size() * HeaderSize);
    char page[PageSize];
    for (std::size_t i = 0; i < tags.size(); ++i) {
        buildTree(keys, i, file, pages, page);
        TagHeader header = headerOf(tags[i], keys, i);
        header.root = pages.next();
        pages.put(header.root, page);
        header.write(headers.data() + i * HeaderSize);
    }
    buildDirectory(names, file, pages, page);
    pages.put(DirectoryRoot, page);
    pages.flush();
    if (!headers.empty()) file.write(DirectoryRoot + PageSize, headers.data(), headers.size());

    // The beginning comes last: until then the file is recognised as unfinished, also when the machine
    // stops.
    file.flush();
    char start[HeaderSize] = {};
    TagHeader directory;
    directory.root = DirectoryRoot;
    directory.keyLength = TagNameLength;
    directory.options = TagHeader::Compact | TagHeader::Directory;
    directory.write(start);
    qToBigEndian(counter, start + CounterAt);
    file.write(0, start, sizeof start);
    return pages.end();
}

}  // namespace

void IndexFile::build(File& file, const std::shared_ptr<const Layout>& layout,
                      const std::vector<TagSpec>& tags, Source& records) {
    KeyCollector keys(file, layout, tags);
    keys.read(records);
    writeAll(file, tags, keys, std::uint32_t(tags.size()));
}

namespace {

using Pages = std::set<PageOffset>;

// None at all when the list contradicts itself.
std::deque<PageOffset> freePages(PageCache& pages, const Pages& kept, PageOffset end) {
    Pages found;
    for (PageOffset page = pages.firstFree(); page != 0 && page != NoPage;
         page = qFromLittleEndian<quint32>(pages.page(page)))
        if (page % PageSize != 0 || page >= end || kept.contains(page) ||
            !found.insert(page).second)
            return {};
    return {found.begin(), found.end()};
}

// What is in no tree any more becomes the new free list. Answers its first page.
PageOffset freeTheRest(File& file, const Pages& used, PageOffset end) {
    std::vector<PageOffset> rest;
    for (PageOffset page = 0; page < end; page += PageSize)
        if (!used.contains(page)) rest.push_back(page);
    PageWriter writer(file, end);
    for (std::size_t i = 0; i < rest.size(); ++i) {
        char page[PageSize] = {};
        if (i + 1 < rest.size()) qToLittleEndian(rest[i + 1], page);
        writer.put(rest[i], page);
    }
    writer.flush();
    return rest.empty() ? 0 : rest.front();
}

}  // namespace

void IndexFile::rebuild(const std::vector<TagSpec>& tags, Source& records) {
    KeyCollector keys(*file_, layout_, tags);
    rebuildLocked(tags, keys, records);
    lock(File::LockKind::Shared);  // reads the tags
}

void IndexFile::rebuildLocked(const std::vector<TagSpec>& tags, KeyCollector& keys,
                              Source& records) {
    File::Lock lock;
    bool isReadable = true;
    try {
        lock = this->lock(File::LockKind::Exclusive);
    } catch (const TableError& error) {
        if (error.trouble != Trouble::Damaged) throw;
        isReadable = false;
        lock = trees_->pages.lock(File::LockKind::Exclusive);
    }
    ++ownChanges_;
    // Headers may have been damaged, or have other keys now.
    const auto forget = qScopeGuard([this] {
        trees_->pages.forget();
        trees_->directoryPage.clear();
    });
    // Not before the lock is held: keys that others add in between would be lost.
    keys.read(records);
    if (isReadable) {
        rebuildInPlace(tags, keys);
    } else {
        char counter[4] = {};
        file_->readSome(CounterAt, counter, sizeof counter);
        const char nothing[HeaderSize] = {};
        file_->write(0, nothing, sizeof nothing);
        if (file_->size() > HeaderSize) file_->flush();
        file_->truncate(writeAll(*file_, tags, keys, qFromBigEndian<quint32>(counter) + 1));
    }
}

std::unique_ptr<IndexFile> IndexFile::renew(std::unique_ptr<File> file,
                                            std::shared_ptr<const Layout> layout,
                                            const std::vector<TagSpec>& tags, Source& records) {
    std::unique_ptr<IndexFile> index(new IndexFile(std::move(file), std::move(layout)));
    index->rebuild(tags, records);
    return index;
}

// Headers and roots stay where other programs know them to be. The old trees are untouched until the
// new ones are complete, on the disk too.
void IndexFile::rebuildInPlace(const std::vector<TagSpec>& specs, KeyCollector& keys) {
    PageCache& cache = trees_->pages;
    const auto whole = PageOffset(file_->size() / PageSize * PageSize);  // pages, not cut off
    const auto end = PageOffset((file_->size() + PageSize - 1) / PageSize * PageSize);
    Pages kept{0, PageSize, cache.directory()};
    const auto keep = [&](PageOffset page) {
        return page % PageSize == 0 && page < whole && kept.insert(page).second;
    };
    struct Place {
        PageOffset header = 0, root = 0;  // 0: a new one
        char page[PageSize];
    };
    std::vector<Place> places(specs.size());
    for (std::size_t i = 0; i < specs.size(); ++i) {
        const int old = find(specs[i].name);
        if (old < 0) continue;
        const PageOffset header = tags_[std::size_t(old)].header;
        if (!keep(header) || !keep(header + PageSize)) continue;
        places[i].header = header;
        const PageOffset root = qFromLittleEndian<quint32>(cache.page(header));
        if (keep(root)) places[i].root = root;
    }

    std::deque<PageOffset> free = freePages(cache, kept, whole);
    // Should we be stopped on the way, nobody may take what we have used, or go on with the old trees.
    cache.writeHead(0);
    PageWriter pages(*file_, end, std::move(free));
    for (std::size_t i = 0; i < specs.size(); ++i) {
        buildTree(keys, i, *file_, pages, places[i].page);
        if (places[i].root == 0) places[i].root = pages.next();
    }
    pages.flush();
    file_->flush();

    std::vector<std::pair<QByteArray, PageOffset>> names;
    for (std::size_t i = 0; i < specs.size(); ++i) {
        Place& place = places[i];
        file_->write(place.root, place.page, PageSize);
        char bytes[HeaderSize] = {};
        if (place.header != 0)
            file_->read(place.header, bytes, sizeof bytes);
        else
            place.header = pages.nextHeader();
        TagHeader header = headerOf(specs[i], keys, i);
        header.root = place.root;
        std::string before(bytes, sizeof bytes);
        header.write(bytes);
        if (before != std::string_view(bytes, sizeof bytes))
            file_->write(place.header, bytes, sizeof bytes);
        names.emplace_back(specs[i].name, place.header);
        kept.insert({place.header, place.header + PageSize, place.root});
    }
    char directory[PageSize];
    buildDirectory(names, *file_, pages, directory);
    pages.flush();
    file_->write(cache.directory(), directory, PageSize);
    file_->flush();

    kept.insert(pages.used().begin(), pages.used().end());
    cache.writeHead(freeTheRest(*file_, kept, pages.end()));
}

}  // namespace tables
