#include "classes/contested_entry.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QLabel>

#include "core/amount_text.h"
#include "core/dates.h"

namespace classes {

namespace {

// Lists show more than the code that they hold.
QString shownBy(Input& input, const QWidget& control, const tables::Value& value) {
    if (const auto* list = qobject_cast<const QComboBox*>(&control)) {
        const tables::Value before = input.entry();
        input.setEntry(value);
        const QString text = list->currentText();
        input.setEntry(before);
        return text;
    }
    if (const auto* text = std::get_if<QString>(&value)) return text->simplified();
    if (const auto* number = std::get_if<tables::Decimal>(&value)) return core::numberText(*number);
    if (const auto* date = std::get_if<QDate>(&value)) return core::SayDate(*date, 10);
    if (const auto* flag = std::get_if<bool>(&value)) return *flag ? "checked" : "not checked";
    return {};
}

}  // namespace

QString captionOf(const QWidget& control) {
    QString caption = control.accessibleName();
    if (const auto* button = qobject_cast<const QAbstractButton*>(&control);
        caption.isEmpty() && button)
        caption = button->text();
    for (const QLabel* label : control.window()->findChildren<QLabel*>())
        if (caption.isEmpty() && label->buddy() &&
            (label->buddy() == &control || label->buddy() == control.focusProxy()))
            caption = label->text();
    return caption.remove('&').simplified();
}

core::Contested contestedEntry(Input& input, const QWidget& control, const tables::Value& stored,
                               const tables::Value& typed) {
    return {captionOf(control), shownBy(input, control, stored), shownBy(input, control, typed)};
}

}  // namespace classes
