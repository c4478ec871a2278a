#include "classes/topics_form.h"

#include <QStyle>

#include "classes/controls/a_topics.h"
#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "platform/folders.h"

namespace classes {

TopicsForm::TopicsForm(const char* name, const QString& caption, const QString& heading, int pages)
    : a_form(name, caption), pgfPages(new a_pageframe("pgfPages")) {
    for (int number = 1; number <= pages; ++number)
        pgfPages->addPage({});
    a_label* lblHeading = makeHeading(heading);
    lblHeading->setIndent(style()->pixelMetric(QStyle::PM_LayoutLeftMargin));  // as the pages have
    oleTree = new a_topics("oleTree", *pgfPages, *lblHeading);

    auto* right = new QVBoxLayout;
    right->setSpacing(0);  // the pages have a margin
    right->addWidget(lblHeading);
    right->addWidget(pgfPages, 1);
    auto* halves = new QHBoxLayout;
    halves->setSpacing(look::Gap);
    halves->addWidget(oleTree);
    halves->addLayout(right, 1);
    (new QVBoxLayout(this))->addLayout(halves, 1);
}

void TopicsForm::addButtons(std::initializer_list<QWidget*> buttons) {
    static_cast<QVBoxLayout*>(layout())->addLayout(dialogButtons(buttons));
}

void TopicsForm::fillTopics(const QString& table, const QString& topic) {
    oleTree->fill(tables::Table(platform::programFolder() + table, {.readOnly = true}), topic);
}

void TopicsForm::goTo(QWidget& control) {
    for (int number = 1; number <= pgfPages->count(); ++number)
        if (page(number)->isAncestorOf(&control)) oleTree->showPage(number);
    control.setFocus();
}

}  // namespace classes
