#include "shell/command.h"

#include "core/asking.h"
#include "core/errors.h"
#include "core/trouble.h"
#include "shell/error_handler.h"

namespace shell {

namespace {

Fault faultAt(const std::source_location& place, int number, const QString& message,
              const QString& what) {
    // "bool tables::File::tryLock(int)" is tables::File::tryLock.
    QString function = QString::fromLatin1(place.function_name());
    function.remove("{anonymous}::").remove("(anonymous namespace)::");
    return {number, message, what, function.section('(', 0, 0).section(' ', -1), int(place.line())};
}

bool runHandlingErrors(const std::function<void()>& command, const QString& what,
                       const std::source_location& where) {
    try {
        command();
        return true;
    } catch (const core::Abandoned&) {
    } catch (const tables::TableError& error) {
        core::tellTrouble(error);
    } catch (const std::bad_alloc&) {
        ErrorHandler2(faultAt(where, OutOfMemory, "There is not enough memory.", what));
    } catch (const std::exception& error) {
        ErrorHandler2(faultAt(where, ProgramFault, QString::fromUtf8(error.what()), what));
    } catch (...) {
        ErrorHandler2(faultAt(where, ProgramFault, "An error of an unknown kind.", what));
    }
    return false;
}

}  // namespace

bool runCommand(const std::function<void()>& command, const QString& what,
                const std::source_location& where) {
    try {
        return runHandlingErrors(command, what, where);
    } catch (const core::Abandoned&) {  // while the error was told
        return false;
    }
}

bool askToRetry(const tables::TableError& error) {
    if (error.trouble != tables::Trouble::InUse)
        ErrorHandler2(faultAt(error.thrownAt, AccessDenied, error.detail, error.file));
    // A colleague at work is no fault of the program, and whoever reads this asks him first.
    else if (!core::asking().agree("FILE IS IN USE - TRY AGAIN?",
                                   "Someone else is using the following file:\n\n" + error.file +
                                       "\n( " + error.detail + " )\n\nDo you wish to try again?"))
        throw core::Abandoned();
    return true;
}

}  // namespace shell
