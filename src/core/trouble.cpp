#include "core/trouble.h"

#include "core/asking.h"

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

}  // namespace

void tellTrouble(const tables::TableError& error) {
    const QString lead =
        QString("This could not be done because %1!").arg(reasonFor(error.trouble));
    asking().tell("ERROR ENCOUNTERED!", lead + "\n\n" + error.file + "\n( " + error.detail + " )",
                  Icon::Stop);
}

}  // namespace core
