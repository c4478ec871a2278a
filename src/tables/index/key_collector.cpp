#include "tables/index/key_collector.h"

#include <cstring>

#include "tables/error.h"

namespace tables {

namespace {
std::string_view view(const QByteArray& text) { return {text.data(), std::size_t(text.size())}; }
}  // namespace

KeyCollector::KeyCollector(const File& index, const std::shared_ptr<const Layout>& layout,
                           const std::vector<TagSpec>& tags) {
    for (const TagSpec& spec : tags) {
        auto key = KeyExpression::compile(view(spec.key), layout);
        std::optional<KeyExpression> filter;
        if (!spec.filter.isEmpty()) filter = KeyExpression::compile(view(spec.filter), layout);
        if (!key || (filter ? filter->type() != KeyType::Logical : !spec.filter.isEmpty()))
            throw TableError(
                Trouble::UnknownKind, index.path(),
                "the key of tag " + QString::fromLatin1(spec.name) + " is not understood");
        tags_.push_back({std::move(*key), std::move(filter), spec.unique});
    }
}

void KeyCollector::read(IndexFile::Source& records) {
    RecordNumber number;
    const char* bytes;
    while (records.next(number, bytes))
        for (Tag& tag : tags_) {
            if (tag.filter && !tag.filter->isTrue(bytes)) continue;
            const std::size_t end = tag.keys.size();
            tag.keys.resize(end + std::size_t(tag.key.length()));
            tag.key.evaluate(bytes, tag.keys.data() + end);
            tag.records.push_back(number);
        }
}

void KeyCollector::inOrder(std::size_t place, const Visit& visit) const {
    const Tag& tag = tags_[place];
    const std::size_t length = std::size_t(tag.key.length());
    const char* last = nullptr;
    for (const std::uint32_t i : keyOrder(tag.keys.data(), length, tag.records.size())) {
        const char* key = tag.keys.data() + i * length;
        if (tag.isUnique && last && std::memcmp(last, key, length) == 0) continue;
        visit(last = key, tag.records[i]);
    }
}

}  // namespace tables
