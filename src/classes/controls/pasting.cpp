#include "classes/controls/pasting.h"

#include <QApplication>
#include <QRegularExpression>

#include "core/asking.h"

namespace classes {

namespace {

QString beginningOf(const QString& text) {
    constexpr int Shown = 60;
    return text.size() > Shown ? text.left(Shown) + "..." : text;
}

}  // namespace

QString textToPaste(QClipboard::Mode from) {
    static const QRegularExpression lineEnds(R"(^\R+|\R+$)");
    return QApplication::clipboard()->text(from).remove(lineEnds);
}

QString onOneLine(QString text) {
    static const QRegularExpression between(R"(\R|\t)");
    return text.replace(between, " ");
}

QMenu* makeMenu(QLineEdit& box, const std::function<void()>& paste) {
    QMenu* const menu = box.createStandardContextMenu();
    menu->setAttribute(Qt::WA_DeleteOnClose);
    for (QAction* action : menu->actions()) {
        if (!action->text().startsWith(QLineEdit::tr("&Paste"))) continue;
        action->disconnect();
        QObject::connect(action, &QAction::triggered, &box, paste);
    }
    return menu;
}

bool tellCutOff(const QString& end, int longest, const QString& entered) {
    if (end.trimmed().isEmpty()) return false;
    core::asking().tell("TEXT TOO LONG!",
                        QString("Only %1 characters can be entered here.  The end of what you "
                                "%2 was left out:\n\n%3")
                            .arg(QString::number(longest), entered, beginningOf(end.trimmed())));
    return true;
}

void refusePasted(const QString& text) {
    core::asking().tell("INVALID ENTRY!",
                        "What you pasted ( " + beginningOf(text) +
                            " ) can NOT be entered here!  Nothing has been changed.");
}

}  // namespace classes
