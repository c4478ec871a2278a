#include "classes/controls/i_cntdatepickerold.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QMenu>
#include <QWidgetAction>

#include "classes/controls/calendar.h"
#include "classes/look.h"

namespace classes {

i_cntdatepickerold::i_cntdatepickerold(const char* name)
    : a_container(name),
      txtDate(new a_datebox("txtDate")),
      OleDate(new a_lookup_button("OleDate", "e_arrow")) {
    turn_on_off = true;
    setFocusProxy(txtDate);
    auto* places = new QHBoxLayout(this);
    places->setContentsMargins(0, 0, 0, 0);
    places->setSpacing(look::SmallGap);
    places->addWidget(txtDate);
    places->addWidget(OleDate);
    OleDate->setFocusPolicy(Qt::NoFocus);
    OleDate->setToolTip("Calendar (F4)");
    connect(OleDate, &QPushButton::clicked, this, &i_cntdatepickerold::dropDown);
}

void i_cntdatepickerold::dropDown() {
    QMenu list(this);
    QCalendarWidget* const month = CALENDAR::makeMonth(CALENDAR::shownFor(txtDate->date()));
    auto* place = new QWidgetAction(&list);
    place->setDefaultWidget(month);
    list.addAction(place);
    month->setFocus();
    connect(month, &QCalendarWidget::clicked, &list, &QWidget::close);
    connect(month, &QCalendarWidget::activated, &list, &QWidget::close);
    txtDate->setFocus();  // from which a click beside the list may lead away
    list.exec(mapToGlobal(rect().bottomLeft()));
    txtDate->enterDate(month->selectedDate());
    txtDate->selectAll();
}

void i_cntdatepickerold::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_F4 ? OleDate->click() : a_container::keyPressEvent(event);
}

}  // namespace classes
