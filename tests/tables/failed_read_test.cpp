// A read fails, as when a network is gone for a moment, and whoever asked tries again with what he has.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "small_table.h"
#include "support/every_write.h"
#include "tables/cursor.h"
#include "tables/query.h"
#include "tables/unit.h"

namespace tables {
namespace {

constexpr int Many = 1500;  // several blocks and pages

// Does a step until no read of it fails.
void untilRead(const std::function<void()>& step) {
    for (;;) {
        try {
            return step();
        } catch (const TableError& error) {
            if (error.trouble != Trouble::Failed) throw;
        }
    }
}

QString numberOf(int place) { return QString::number(10'000 + place * 7919 % Many); }

class FailedRead : public testing::Test {
   protected:
    FailedRead() {
        Rows rows;
        for (int i = 0; i < Many; ++i)
            rows.push_back(row(numberOf(i), i));
        makeTable(path_, "ACNO C(6), AMT N(8,2), TEXT C(200)", rows, {{"ACNO", "ACNO"}});
    }

    // What is seen must be the same whichever read fails, or whichever of many.
    void expectSame(const std::function<QStringList()>& use, int step = 1) const {
        const QByteArray table = bytesOf(path_), index = bytesOf(index_);
        const QStringList undisturbed = use();
        for (int at = 1;; at += step) {
            SCOPED_TRACE(at);
            put(path_, table);
            put(index_, index);
            const FailingReads failing(at, FailingReads::Once);
            const QStringList seen = use();
            if (!failing.hasFailed()) break;
            const auto [here, there] = std::ranges::mismatch(seen, undisturbed);
            ASSERT_TRUE(seen == undisturbed)
                << "from the " << here - seen.begin()
                << "th on: " << qPrintable(seen.mid(here - seen.begin(), 5).join(' '))
                << " instead of "
                << qPrintable(undisturbed.mid(there - undisturbed.begin(), 5).join(' '));
        }
    }

    static QByteArray bytesOf(const QString& path) {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        return file.readAll();
    }
    static void put(const QString& path, const QByteArray& bytes) {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::WriteOnly) && file.write(bytes) == bytes.size());
    }

    const QTemporaryDir folder_;
    const QString path_ = folder_.filePath("a.dbf"), index_ = folder_.filePath("a.cdx");
};

struct Open {
    explicit Open(const QString& path) {
        untilRead([&] { table.emplace(path); });
        ACNO = &table->field("ACNO");
    }
    std::optional<Table> table;
    const Field* ACNO;
};

TEST_F(FailedRead, ACursorGoesOnWhereItStood) {
    const auto walk = [&](const char* tag, bool isFiltered, bool forward) {
        const Open open(path_);
        std::optional<Cursor> cursor;
        untilRead([&] { cursor.emplace(*open.table, tag); });
        if (isFiltered)
            cursor->setFilter([&](const Record& record) { return record.number() % 3 != 0; });
        QStringList met;
        for (bool more = true; more;) {
            const QString before = cursor->text(*open.ACNO);
            untilRead([&] {
                EXPECT_EQ(cursor->text(*open.ACNO), before);
                more = forward ? cursor->next() : cursor->previous();
            });
            if (more) met += cursor->text(*open.ACNO);
        }
        return met;
    };
    for (const char* tag : {"", "ACNO"})
        for (const bool isFiltered : {false, true})
            for (const bool forward : {true, false}) {
                SCOPED_TRACE(testing::Message() << tag << isFiltered << forward);
                expectSame([&] { return walk(tag, isFiltered, forward); });
            }
}

TEST_F(FailedRead, ACursorFindsTheSame) {
    expectSame([&] {
        const Open open(path_);
        std::optional<Cursor> cursor;
        untilRead([&] { cursor.emplace(*open.table, "ACNO"); });
        QStringList met;
        const auto move = [&](const auto& step) {
            const QString before = cursor->text(*open.ACNO);
            bool isThere = false;
            untilRead([&] {
                EXPECT_EQ(cursor->text(*open.ACNO), before);
                isThere = step();
            });
            met += isThere ? cursor->text(*open.ACNO) : "-";
        };
        for (int i = 0; i < Many; i += 200) {
            move([&] { return cursor->seek(numberOf(i)); });
            move([&] { return cursor->next(); });
            move([&] { return cursor->seekWhole("1"); });
            move([&] { return cursor->previous(); });
            move([&] { return cursor->goTo(RecordNumber(Many - i)); });
            move([&] { return cursor->refresh(); });
            move([&] { return cursor->next(); });
        }
        return met;
    });
}

TEST_F(FailedRead, AnOrderTakesInWhatIsWritten) {
    for (const RecordNumber changes : {3u, 900u})
        expectSame([&] {
            const Open open(path_);
            std::shared_ptr<Order> order;
            untilRead(
                [&] { order = std::make_shared<Order>(*open.table, Order::valueOf(*open.ACNO)); });
            std::string bytes;
            untilRead([&] { bytes = open.table->record(Many).bytes(); });
            for (RecordNumber i = 1; i <= changes; ++i)
                open.table->file().write(i, 1, bytes.data());
            untilRead([&] { order->refresh(); });
            QStringList met;
            for (std::size_t i = 0; i < order->size(); ++i)
                met += QString::number(order->at(i));
            return met;
        });
}

TEST_F(FailedRead, ALinkLeadsToTheRightRecord) {
    expectSame(
        [&] {
            const Open open(path_), accounts(path_);
            std::optional<Cursor> line;
            untilRead([&] { line.emplace(*open.table); });
            std::optional<Link> account;
            untilRead([&] { account.emplace(*line, "ACNO", *accounts.table); });
            QStringList met;
            for (bool more = true; more;) {
                untilRead([&] { more = line->next(); });
                untilRead([&] { met += (*account)->text(*accounts.ACNO); });
            }
            return met;
        },
        31);
}

TEST_F(FailedRead, WhatIsSavedIsSavedOnce) {
    expectSame([&] {
        const Open open(path_);
        Record before;
        untilRead([&] { before = open.table->record(7); });
        Record after = before;
        after.set(*open.ACNO, "7");
        untilRead([&] { EXPECT_EQ(change(*open.table, before, after), Written::Done); });
        Record record = open.table->newRecord();
        record.set(*open.ACNO, "NEWER");
        untilRead([&] { EXPECT_EQ(append(*open.table, record), Written::Done); });
        QStringList met;
        std::optional<Cursor> cursor;
        untilRead([&] { cursor.emplace(*open.table, "ACNO"); });
        untilRead([&] { EXPECT_TRUE(cursor->goTo(record.number())); });
        met += cursor->text(*open.ACNO);
        untilRead([&] { cursor->first(); });
        for (bool more = true; more;) {
            untilRead([&] { more = cursor->next(); });
            if (more) met += cursor->text(*open.ACNO);
        }
        return met;
    });
}

}  // namespace
}  // namespace tables
