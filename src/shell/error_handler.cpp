#include "shell/error_handler.h"

#include <cstdlib>

#include "classes/desk.h"
#include "core/asking.h"
#include "core/configuration/settings.h"
#include "core/errors.h"
#include "shell/errors/error_form.h"
#include "shell/shut_down.h"
#include "shell/start_up.h"

namespace shell {

using core::asking;
using core::Icon;

namespace {

bool isEnding = false;

bool mayBeTriedAgain(const Fault& fault) {
    return fault.lnErrorNo == FileInUse || fault.lnErrorNo == AccessDenied;
}

void askToRetry(const QString& title, const Fault& fault) {
    const QStringList lines = {
        "ERROR ENCOUNTERED!",
        "",
        "The following will help identify the cause of the error:",
        "Write this information down and call HALVIK for technical support.",
        "",
        QString("Number:  %1").arg(fault.lnErrorNo),
        "Description:  " + fault.lcErrorMsg,
        "Syntax:  " + fault.lcErrorMsg2,
        "Procedure:  " + fault.lcProc,
        QString("Line number:  %1").arg(fault.lnLineNo),
        "",
        "You may be able to BY-PASS this error by trying to open this file again.",
        "DO YOU WISH TO RE-TRY?",
    };
    if (!asking().agree(title, lines.join('\n'))) throw core::Abandoned();
}

// Any step on the way to the end may fail; the others are still taken.
void attempt(const std::function<void()>& step) {
    try {
        step();
    } catch (...) {
    }
}

void record(const Fault& fault) {
    if (core::settings().gcSysFiles.isEmpty()) return;  // not known yet
    attempt([&] { logFault(fault); });
    attempt(shareSystemFolder);
}

// The log comes first: nobody knows when the message will be answered.
void tellUser(const Fault& fault) {
    record(fault);
    attempt([] {
        asking().tell("UNRECOVERABLE ERROR ENCOUNTERED",
                      "You have encountered an unrecoverable error!\n\nFor safety reasons, this "
                      "application will be shutdown and the error will be recorded to an error "
                      "log.\nWhen you restart the program, you will be prompted to email or fax "
                      "your error log to Halvik, LLC.",
                      Icon::Stop);
    });
}

void tellDeveloper(const Fault& fault) {
    attempt([&] {
        const core::Message question = {
            .title = "SAVE ERROR TO ERRORLOG?",
            .text =
                "ERROR ENCOUNTERED:  Do you want to SAVE error to errorlog file before error "
                "form is displayed?",
            .icon = Icon::Question,
            .buttons = core::Buttons::YesNo,
            .preferred = core::Button::No,
            .sound = core::Sound::Exclamation};
        if (asking().show(question) == core::Button::Yes) record(fault);
    });
    attempt([&] {
        classes::Desk::desk().window()->show();  // the start may not have come so far
        ERROR_FORM_DEVELOPER(fault).run();
    });
    attempt([] { asking().tell("APPLICATION CANCELLED!", "Application will NOW be cancelled!"); });
    attempt(ON_SHUTDOWN);
}

// No destructor runs: what they would write can't be trusted any more.
[[noreturn]] void endAtOnce() { std::_Exit(EXIT_FAILURE); }

}  // namespace

void ErrorHandler2(const Fault& fault) {
    if (mayBeTriedAgain(fault)) return askToRetry("ERROR ENCOUNTERED!", fault);
    // Windows are still drawn while the message stands, and may fail in the same way.
    if (std::exchange(isEnding, true)) throw core::Abandoned();
    if (core::settings().glDevelopment)
        tellDeveloper(fault);
    else
        tellUser(fault);
    endAtOnce();
}

void ErrorHandler(const Fault& fault) {
    if (mayBeTriedAgain(fault)) return askToRetry("APPLICATION ERROR ENCOUNTERED!", fault);
    ERROR_FORM(fault).run();
    if (asking().agree("TERMINATE APPLICATION?",
                       "For safety reasons, we recommend that this application be closed and "
                       "re-started!  If you do not terminate NOW, you may get additional error "
                       "messages.\n\nOk to terminate application at this time?"))
        endAtOnce();
    throw core::Abandoned();
}

}  // namespace shell
