#include "classes/controls/labels.h"

#include "classes/look.h"

namespace classes {

namespace {

constexpr double HeadingSize = 1.5;

a_label* colouredLabel(const QString& text, const char* name, const QColor& colour) {
    auto* label = new a_label(text, name);
    QPalette colours = label->palette();
    colours.setColor(QPalette::WindowText, colour);
    label->setPalette(colours);
    return label;
}

}  // namespace

a_label* makeHeading(const QString& text, const char* name) {
    a_label* heading = colouredLabel(text, name, look::Blue);
    QFont font = look::bold(heading->font());
    font.setPointSizeF(font.pointSizeF() * HeadingSize);
    heading->setFont(font);
    return heading;
}

a_label* makeHint(const QString& text) { return colouredLabel(text, "", QColor(0x55, 0x5b, 0x63)); }

a_label* captionInLine(const QString& text, QWidget* field) {
    auto* caption = new a_label_right_justified(text, field);
    caption->setContentsMargins(2 * look::Gap, 0, look::Gap - look::SmallGap, 0);
    return caption;
}

}  // namespace classes
