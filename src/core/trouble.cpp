#include "core/trouble.h"

namespace core {

namespace {

const char* reasonFor(tables::Trouble trouble) {
    using enum tables::Trouble;
    switch (trouble) {
        case InUse:
            return "somebody else is using the following file";
        case NotFound:
            return "the following file is missing or can not be reached";
        case NotATable:
        case UnknownKind:
        case Damaged:
            return "the following file is damaged";
        case DoesNotFit:
            return "a value can not be stored";
        default:
            return "the following file can not be read or written";
    }
}

QString& done() {
    static QString what;
    return what;
}

}  // namespace

HasBeenDone::HasBeenDone(const QString& what) : before_(std::exchange(done(), what)) {}
HasBeenDone::~HasBeenDone() { done() = before_; }

Message troubleMessage(const tables::TableError& error) {
    const auto message = [&](const char* title, const QString& lead) {
        return Message{.title = title,
                       .text = lead + "\n\n" + error.file + "\n( " + error.detail + " )",
                       .icon = Icon::Stop};
    };
    if (error.trouble == tables::Trouble::InDoubt)
        return message("CHANGES MAY HAVE BEEN SAVED!",
                       "Writing to the following file was broken off; therefore, your changes may "
                       "or may not have been saved!  This will be looked into before anything is "
                       "saved there again.  If you leave now, check for your changes before you "
                       "enter them once more.");
    if (error.trouble == tables::Trouble::WrittenAfterAll)
        return message("EARLIER CHANGES WERE SAVED!",
                       "The changes whose saving was broken off HAVE been saved; nothing more has "
                       "been saved now.\n\nIf you were about to repeat them, click CANCEL to see "
                       "them.  If this is something else, save it again.");
    if (!done().isEmpty())
        return {.title = "CHANGES WERE SAVED!",
                .text = done() + ", but not all that follows could be done:\n\n" + error.detail +
                        "\n" + error.file,
                .icon = Icon::Stop};
    if (error.trouble == tables::Trouble::Outdated)
        return {.title = "CHANGED BY ANOTHER USER!",
                .text = error.detail +
                        "\n\nTherefore, nothing has been saved, printed or exported!  Select the "
                        "option again to go on with the client as he is now.",
                .icon = Icon::Stop};
    return message("ERROR ENCOUNTERED!",
                   QString("This could not be done because %1!").arg(reasonFor(error.trouble)));
}

void tellTrouble(const tables::TableError& error) { asking().show(troubleMessage(error)); }

Button askAboutTheirs(const QString& title, const QString& what, const QString& no) {
    return asking().show({title,
                          what +
                              "\n\nDo you wish to save your changes all the same?\n\nYes  saves "
                              "them over the other user's.\nNo  will " +
                              no + ".\nCancel  returns to what you have entered.",
                          Icon::Question, Buttons::YesNoCancel, Button::Cancel});
}

}  // namespace core
