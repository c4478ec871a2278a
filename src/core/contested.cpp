#include "core/contested.h"

#include <set>

#include "core/asking.h"
#include "core/first_lines.h"

namespace core {

QString contestedLines(const std::vector<Contested>& contested) {
    const auto orBlank = [](const QString& text) {
        return text.trimmed().isEmpty() ? "blank" : text.trimmed();
    };
    QStringList lines;
    for (const Contested& one : contested)
        lines << QString("%1:  now %2, you entered %3")
                     .arg(one.what, orBlank(one.stored), orBlank(one.typed));
    return firstLines(lines, 20);
}

std::optional<Keep> askWhichToKeep(const QString& title, const QString& what,
                                   const std::vector<Contested>& contested) {
    const Button answer = asking().show(
        {title,
         "Another user has changed the following " + what + " since you began:\n\n" +
             contestedLines(contested) +
             "\n\nDo you wish to save yours all the same?\n\nYes  saves them over the other "
             "user's.\nNo  keeps these as they are now, and saves your other changes.\nCancel  "
             "returns to what you have entered.",
         Icon::Question, Buttons::YesNoCancel, Button::Cancel});
    if (answer == Button::Cancel) return {};
    return answer == Button::Yes ? Keep::Typed : Keep::Stored;
}

QByteArrayList contestedFields(const tables::Record& before, const tables::Record& typed,
                               const tables::Record& stored, const Together& together) {
    const std::vector<tables::Field>& fields = typed.layout().fields();
    std::set<QByteArray> contested;
    for (const tables::Field& field : fields)
        if (!sameValue(before, typed, field) && !sameValue(before, stored, field) &&
            !sameValue(typed, stored, field))
            contested.insert(together(field.name));
    QByteArrayList found;
    for (const tables::Field& field : fields)
        if (contested.contains(together(field.name)) && !sameValue(typed, stored, field))
            found += field.name;
    return found;
}

}  // namespace core
