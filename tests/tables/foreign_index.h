// The indexes that other programs have made for their tables.
#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "folders.h"
#include "index_entries.h"
#include "table_bytes.h"

namespace tables {

struct ForeignFiles {
    const char *table, *index;
    int tags;
};
constexpr ForeignFiles ForeignIndexes[] = {
    {"perl-dbd-xbase/rooms.dbf", "perl-dbd-xbase/rooms.cdx", 5},
    {"codebase-for-dbf/CB6DEMO.DBF", "codebase-for-dbf/CHARTAGS.CDX", 2},
    {"codebase-for-dbf/CB6DEMO.DBF", "codebase-for-dbf/NUMTAGS.CDX", 5},
    {"codebase-for-dbf/INFO.DBF", "codebase-for-dbf/INFO.CDX", 3}};

struct ForeignIndex : testing::TestWithParam<ForeignFiles> {
    void SetUp() override {
        const QString samples = SHARED_SAMPLES "/", path = samples + GetParam().table;
        if (!QFile::exists(path)) GTEST_SKIP() << "no samples here";
        table.emplace(path);
        index = openCopy(folder, samples + GetParam().index, table->layout);
    }

    const QTemporaryDir folder;
    std::optional<TableBytes> table;
    std::unique_ptr<IndexFile> index;
};

}  // namespace tables
