#include "support/processes.h"

#include <sys/wait.h>
#include <unistd.h>

#include <QFile>
#include <cstdio>

#include "support/money.h"
#include "tables/file.h"

namespace tables {

pid_t startProcess(const std::function<void()>& work) {
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process != 0) return process;
    int result = 0;
    try {
        work();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "another process: %s\n", error.what());
        result = 1;
    }
    _exit(result);
}

bool endedWell(pid_t process) {
    int status = 0;
    return waitpid(process, &status, 0) == process && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

bool runInProcess(const std::function<void()>& work) { return endedWell(startProcess(work)); }

bool isKilledAt(int change, const std::function<void()>& work) {
    return !runInProcess([&] {
        File::onChange = [left = change](const File::Change&) mutable {
            if (--left == 0) _exit(1);
        };
        work();
    });
}

ForeignProgram::ForeignProgram(const QString& path)
    : handle_(open(QFile::encodeName(path), O_RDWR | O_CLOEXEC)),
      layout_(Layout::read(*File::open(path))) {
    if (handle_ < 0 || !lock(F_RDLCK, 0x7FFFFFFF)) throw std::runtime_error("no table to share");
}

ForeignProgram::~ForeignProgram() { close(handle_); }

bool ForeignProgram::lock(short type, std::int64_t byte) const {
    struct flock range = {};
    range.l_type = type;
    range.l_whence = SEEK_SET;
    range.l_start = byte;
    range.l_len = 1;
    return fcntl(handle_, F_OFD_SETLK, &range) == 0;
}

bool ForeignProgram::lock(short type, std::int64_t high, std::int64_t low) const {
    return lock(type, high) && lock(type, low);
}

std::int64_t ForeignProgram::offsetOf(RecordNumber number) const {
    return layout_->headerLength() + std::int64_t(number - 1) * layout_->recordLength();
}

RecordNumber ForeignProgram::count() const {
    std::uint32_t count = 0;
    return pread(handle_, &count, sizeof count, 4) == sizeof count ? count : 0;
}

std::string ForeignProgram::read(RecordNumber number) const {
    std::string bytes(std::size_t(layout_->recordLength()), '\0');
    if (pread(handle_, bytes.data(), bytes.size(), offsetOf(number)) != ssize_t(bytes.size()))
        throw std::runtime_error("no such record");
    return bytes;
}

QString ForeignProgram::text(const std::string& record, const char* name) const {
    const Field& field = layout_->field(name);
    return QString::fromLatin1(record.data() + field.offset, field.width).trimmed();
}

void ForeignProgram::set(std::string& record, const char* name, const QString& text) const {
    const Field& field = layout_->field(name);
    const QByteArray bytes =
        (field.isNumber() ? text.rightJustified(field.width) : text.leftJustified(field.width))
            .toLatin1();
    record.replace(std::size_t(field.offset), std::size_t(field.width), bytes.constData(),
                   std::size_t(field.width));
}

void ForeignProgram::add(std::string& record, const char* field, Money amount) const {
    set(record, field, (money(text(record, field)) + amount).toString());
}

void ForeignProgram::write(RecordNumber number, const std::string& record) {
    const std::int64_t high = 0x7FFFFFFE - std::int64_t(number),
                       low = 0x40000000 + offsetOf(number);
    if (!lock(F_WRLCK, high, low)) throw std::runtime_error("the record is in use");
    const bool isWritten =
        pwrite(handle_, record.data(), record.size(), offsetOf(number)) == ssize_t(record.size());
    lock(F_UNLCK, high, low);
    if (!isWritten) throw std::runtime_error("the record was not written");
}

RecordNumber ForeignProgram::append(const std::string& record) {
    if (!lock(F_WRLCK, 0x7FFFFFFE, 0x40000000)) throw std::runtime_error("the table is in use");
    const RecordNumber number = count() + 1;
    const std::string bytes = record + '\x1A';
    const bool isWritten =
        pwrite(handle_, bytes.data(), bytes.size(), offsetOf(number)) == ssize_t(bytes.size()) &&
        pwrite(handle_, &number, sizeof number, 4) == sizeof number;
    lock(F_UNLCK, 0x7FFFFFFE, 0x40000000);
    if (!isWritten) throw std::runtime_error("the record was not appended");
    return number;
}

bool ForeignProgram::holdRecord(RecordNumber number) {
    return lock(F_WRLCK, 0x7FFFFFFE - std::int64_t(number), 0x40000000 + offsetOf(number));
}

}  // namespace tables
