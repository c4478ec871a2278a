#include "shell/command.h"

#include "core/asking.h"
#include "core/errors.h"

namespace shell {

namespace {

// "bool tables::File::tryLock(int)" is tables::File::tryLock.
QString procedureOf(const std::source_location& place) {
    return QString::fromLatin1(place.function_name()).section('(', 0, 0).section(' ', -1);
}

bool runTellingErrors(const std::function<void()>& command) {
    try {
        command();
        return true;
    } catch (const tables::TableError& error) {
        core::asking().tell("ERROR ENCOUNTERED!", error.file + "\n\n" + error.detail,
                            core::Icon::Stop);
    } catch (const std::exception& error) {
        core::asking().tell("ERROR ENCOUNTERED!", QString::fromUtf8(error.what()),
                            core::Icon::Stop);
    }
    return false;
}

}  // namespace

bool runCommand(const std::function<void()>& command) {
    try {
        return runTellingErrors(command);
    } catch (const core::Abandoned&) {
        return false;
    }
}

bool askToRetry(const tables::TableError& error) {
    // Support knows the two by these numbers.
    const int number = error.trouble == tables::Trouble::InUse ? 108 : 1705;
    const QStringList lines = {
        "ERROR ENCOUNTERED!",
        "",
        "The following will help identify the cause of the error:",
        "Write this information down and call HALVIK for technical support.",
        "",
        QString("Number:  %1").arg(number),
        "Description:  " + error.detail,
        "Syntax:  " + error.file,
        "Procedure:  " + procedureOf(error.thrownAt),
        QString("Line number:  %1").arg(error.thrownAt.line()),
        "",
        "You may be able to BY-PASS this error by trying to open this file again.",
        "DO YOU WISH TO RE-TRY?",
    };
    if (!core::asking().agree("ERROR ENCOUNTERED!", lines.join('\n'))) throw core::Abandoned();
    return true;
}

}  // namespace shell
