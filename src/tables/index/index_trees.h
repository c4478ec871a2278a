// What an IndexFile has behind its face: shared by the parts that open, change, build and check it.
#pragma once

#include "tables/index/index_file.h"
#include "tables/index/index_tree.h"

namespace tables {

constexpr int TagNameLength = 10;
constexpr int HeaderSize = 1024;

// The header of a tag. The file header has the same shape: it is that of the tag directory.
struct TagHeader {
    enum Option {
        Unique = 0x01,
        Nullable = 0x02,
        Filtered = 0x08,
        Compact = 0x60,
        Directory = 0x80
    };

    PageOffset root = 0;
    int keyLength = 0;
    int options = Compact;
    bool isSortedByBytes = true;  // else by the rules of a language
    TagSpec spec;                 // without its name

    // Damaged when it makes no sense.
    static TagHeader read(const char* bytes, const File& file);
    // Leaves alone what other programs keep in between.
    void write(char* bytes) const;
};

struct IndexFile::Trees {
    explicit Trees(File& file) : pages(file) {}

    PageCache pages;
    Tree directory;
    std::vector<Tree> ofTags;
    std::string directoryPage;   // as it was when the tags were read
    std::uint64_t tagsRead = 0;  // how often
    std::uint64_t age = 0;       // of the pages when it was last compared

    // The tree of a tag. Its root moves only when a damaged index is built anew.
    const Tree& of(const Tag& tag, std::size_t place);

    // Keys of one update(), kept to save allocations.
    struct Keys {
        std::vector<char> bytes;
        std::vector<KeyChange> changes;
    };
    std::vector<Keys> changed;
};

}  // namespace tables
