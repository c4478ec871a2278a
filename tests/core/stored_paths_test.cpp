#include "core/stored_paths.h"

#include <gtest/gtest.h>

namespace core {

TEST(StoredPaths, ComeBackAsTheyWere) {
    const std::pair<const char*, const char*> paths[] = {
        {"C:\\ZRVDATA\\ABC", "C:\\ZRVDATA\\ABC"},
        {"/home/Jürgen/50% – 100 €/ABC", "/home/Jürgen/50% – 100 €/ABC"},
        {"/home/Łódź/ABC", "/home/%u0141ód%u017A/ABC"},
        {"/home/😀", "/home/%uD83D%uDE00"},
        {"/home/%u0141", "/home/%u0025u0141"},
        {"/home/%u014Ł", "/home/%u014%u0141"},
    };
    for (const auto& [path, stored] : paths) {
        EXPECT_EQ(storedPath(path).toStdString(), stored);
        EXPECT_EQ(pathFromStored(stored).toStdString(), path);
    }
}

}  // namespace core
