#include "classes/controls/paragraph.h"

namespace classes {

a_label* makeParagraph(const QString& text, int characters, const char* name) {
    auto* paragraph = new a_label(text, name);
    paragraph->setWordWrap(true);
    paragraph->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    // In other sizes the type is rounded up, and takes more of both.
    const int width = paragraph->fontMetrics().averageCharWidth() * characters;
    paragraph->setFixedSize(width, paragraph->heightForWidth(width * 7 / 8) * 9 / 8 + 1);
    return paragraph;
}

}  // namespace classes
