// Collects the keys of all tags in one pass over a table and gives them back in order.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "tables/index/index_file.h"

namespace tables {

class KeyCollector {
   public:
    // UnknownKind when a tag's texts are not understood.
    KeyCollector(const File& index, const std::shared_ptr<const Layout>& layout,
                 const std::vector<TagSpec>& tags);

    void read(IndexFile::Source& records);

    int keyLength(std::size_t tag) const { return tags_[tag].key.length(); }
    char fill(std::size_t tag) const { return tags_[tag].key.fill(); }
    bool mayBeNull(std::size_t tag) const { return tags_[tag].key.mayBeNull(); }

    // All keys of a tag; a unique one has the first record of each key only.
    using Visit = std::function<void(const char* key, RecordNumber record)>;
    void inOrder(std::size_t tag, const Visit& visit) const;

   private:
    struct Tag {
        KeyExpression key;
        std::optional<KeyExpression> filter;
        bool isUnique;
        std::vector<char> keys = {};  // side by side
        std::vector<RecordNumber> records = {};
    };
    std::vector<Tag> tags_;
};

// The order of `count` keys that stand side by side; equal ones stay as they are.
std::vector<std::uint32_t> keyOrder(const char* keys, std::size_t keyLength, std::size_t count);

}  // namespace tables
