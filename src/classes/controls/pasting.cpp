#include "classes/controls/pasting.h"

#include <QApplication>
#include <QRegularExpression>

#include "core/asking.h"

namespace classes {

QString textToPaste(QClipboard::Mode from) {
    static const QRegularExpression lineEnds(R"(^\R+|\R+$)");
    return QApplication::clipboard()->text(from).remove(lineEnds);
}

QString onOneLine(QString text) {
    static const QRegularExpression between(R"(\R|\t)");
    return text.replace(between, " ");
}

void refusePasted(const QString& text) {
    constexpr int Shown = 60;
    core::asking().tell("INVALID ENTRY!",
                        "What you pasted ( " +
                            (text.size() > Shown ? text.left(Shown) + "..." : text) +
                            " ) can NOT be entered here!  Nothing has been changed.");
}

}  // namespace classes
