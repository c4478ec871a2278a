#include "shell/configuration/config_page.h"

#include "classes/controls/paragraph.h"
#include "classes/look.h"

namespace shell {

using namespace classes;

ConfigPage::ConfigPage(QWidget* page) : lines_(new QVBoxLayout(page)) {
    lines_->setSpacing(look::Gap);
}

void ConfigPage::say(const QString& text) { add(makeParagraph(text, Width)); }

Fields* ConfigPage::addFields() {
    auto* fields = new Fields;
    add(fields);
    return fields;
}

a_commandbutton* ConfigPage::addButton(const char* name, const QString& caption,
                                       const std::function<void()>& press) {
    a_commandbutton* button = makeButton(name, caption, press);
    lines_->addWidget(button, 0, Qt::AlignLeft);
    return button;
}

}  // namespace shell
