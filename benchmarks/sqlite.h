// SQLite's C interface with its errors thrown and its objects closed.
#pragma once

#include <sqlite3.h>

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace bench {

class Database {
   public:
    explicit Database(const std::string& path) {
        sqlite3* handle = nullptr;
        const int result = sqlite3_open(path.c_str(), &handle);
        handle_.reset(handle);
        check(result);
    }
    void run(const std::string& statements) {
        check(sqlite3_exec(handle_.get(), statements.c_str(), nullptr, nullptr, nullptr));
    }
    void check(int result) const {
        if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE)
            throw std::runtime_error(sqlite3_errmsg(handle_.get()));
    }
    sqlite3* handle() const { return handle_.get(); }

   private:
    struct Close {
        void operator()(sqlite3* handle) const { sqlite3_close(handle); }
    };
    std::unique_ptr<sqlite3, Close> handle_;
};

// A prepared statement. Texts that are bound must live until the next step.
class Statement {
   public:
    Statement(const Database& database, const std::string& text) : database_(&database) {
        sqlite3_stmt* handle = nullptr;
        database.check(sqlite3_prepare_v3(database.handle(), text.c_str(), -1,
                                          SQLITE_PREPARE_PERSISTENT, &handle, nullptr));
        handle_.reset(handle);
    }

    template <class... Values>
    Statement& bind(const Values&... values) {
        int place = 0;
        (set(++place, values), ...);
        return *this;
    }
    void set(int place, std::int64_t number) {
        database_->check(sqlite3_bind_int64(handle_.get(), place, number));
    }
    void set(int place, std::string_view text) {
        database_->check(
            sqlite3_bind_text(handle_.get(), place, text.data(), int(text.size()), SQLITE_STATIC));
    }

    // To the next row; without one, the statement is ready to run again.
    bool next() {
        const int result = sqlite3_step(handle_.get());
        if (result == SQLITE_ROW) return true;
        sqlite3_reset(handle_.get());
        database_->check(result);
        return false;
    }
    void run() {
        while (next()) {
        }
    }
    void reset() { sqlite3_reset(handle_.get()); }

    std::int64_t number(int column) const { return sqlite3_column_int64(handle_.get(), column); }
    std::string_view text(int column) const {
        const auto* text =
            reinterpret_cast<const char*>(sqlite3_column_text(handle_.get(), column));
        return {text, std::size_t(sqlite3_column_bytes(handle_.get(), column))};
    }

   private:
    struct Finalize {
        void operator()(sqlite3_stmt* handle) const { sqlite3_finalize(handle); }
    };
    const Database* database_;
    std::unique_ptr<sqlite3_stmt, Finalize> handle_;
};

}  // namespace bench
