// Other processes for tests that several programs share: one that runs a piece of work, and a foreign
// one that knows nothing of units of work.
//
// They are forks: no table may be open when one is started.
#pragma once

#include <fcntl.h>
#include <sys/types.h>

#include <QString>
#include <functional>
#include <string>

#include "tables/record.h"

namespace tables {

// Runs `work` in a process of its own and answers its number. It ends with 0, or with 1 when the work
// threw.
pid_t startProcess(const std::function<void()>& work);
bool endedWell(pid_t process);  // waits for it
bool runInProcess(const std::function<void()>& work);
// Is the process killed when it comes to that change of a file, from 1? Else the work came to its end.
bool isKilledAt(int change, const std::function<void()>& work);

// Follows the locks that all programs know, and tries each once.
class ForeignProgram {
   public:
    explicit ForeignProgram(const QString& path);
    ~ForeignProgram();
    ForeignProgram(const ForeignProgram&) = delete;
    ForeignProgram& operator=(const ForeignProgram&) = delete;

    // Records as bytes, their fields as text.
    std::string emptyRecord() const { return Record(layout_).bytes(); }
    std::string read(RecordNumber number) const;
    QString text(const std::string& record, const char* field) const;
    void set(std::string& record, const char* field, const QString& text) const;
    void add(std::string& record, const char* field, Money amount) const;

    RecordNumber count() const;
    void write(RecordNumber number, const std::string& record);
    RecordNumber append(const std::string& record);
    bool holdRecord(RecordNumber number);  // until the end

   private:
    std::int64_t offsetOf(RecordNumber number) const;
    bool lock(short type, std::int64_t byte) const;
    bool lock(short type, std::int64_t high, std::int64_t low) const;

    int handle_;
    std::shared_ptr<const Layout> layout_;
};

}  // namespace tables
