// Collects the keys of all tags in one pass over a table and gives them back in order.
//
// They are kept side by side in memory; beyond a limit, sorted runs of them go to a temporary file
// beside the index and are merged in the end.
#pragma once

#include <QTemporaryFile>
#include <functional>
#include <memory>
#include <vector>

#include "tables/index/index_file.h"

namespace tables {

class KeyCollector {
   public:
    static constexpr std::size_t MostMemory = 32 << 20;

    // UnknownKind when a tag's texts are not understood.
    KeyCollector(const File& index, const std::shared_ptr<const Layout>& layout,
                 const std::vector<TagSpec>& tags, std::size_t memory = MostMemory);
    ~KeyCollector();

    void read(IndexFile::Source& records);

    int keyLength(std::size_t tag) const { return tags_[tag].key.length(); }
    char fill(std::size_t tag) const { return tags_[tag].key.fill(); }
    bool mayBeNull(std::size_t tag) const { return tags_[tag].key.mayBeNull(); }

    // All keys of a tag; a unique one has the first record of each key only. The bytes of a key stay
    // until the next but one, those of the last until another tag is asked for.
    using Visit = std::function<void(const char* key, RecordNumber record)>;
    void inOrder(std::size_t tag, const Visit& visit);

   private:
    struct Run {  // in the temporary file: keys, then their record numbers
        std::int64_t start;
        std::size_t count;
    };
    struct Tag {
        KeyExpression key;
        std::optional<KeyExpression> filter;
        bool isUnique;
        std::size_t count = 0;  // in memory
        std::unique_ptr<char[]> keys = {};
        std::unique_ptr<RecordNumber[]> records = {};
        std::vector<Run> runs = {};
    };
    class RunReader;

    void spill();
    void merge(Tag& tag, const Visit& visit);
    [[noreturn]] void fail() const;

    QString index_;
    std::vector<Tag> tags_;
    std::size_t most_;      // records before their keys go to the temporary file
    std::size_t read_ = 0;  // since then
    std::unique_ptr<QTemporaryFile> spilled_;
    std::unique_ptr<RunReader> finished_;  // the run that ended last
    std::string visited_[2];               // the last two keys of a unique tag
};

// The order of `count` keys that stand side by side; equal ones stay as they are.
std::vector<std::uint32_t> keyOrder(const char* keys, std::size_t keyLength, std::size_t count);

}  // namespace tables
