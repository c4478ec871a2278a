#include "classes/controls/i_cntdatepickerold.h"

#include <QHBoxLayout>
#include <QMenu>
#include <QWidgetAction>

#include "classes/controls/calendar.h"

namespace classes {

i_cntdatepickerold::i_cntdatepickerold(const char* name)
    : a_container(name),
      txtDate(new a_datebox("txtDate")),
      OleDate(new a_lookup_button("OleDate", "e_arrow")) {
    turn_on_off = true;
    setFocusProxy(txtDate);
    auto* places = new QHBoxLayout(this);
    places->setContentsMargins(0, 0, 0, 0);
    places->addWidget(txtDate);
    places->addWidget(OleDate);
    OleDate->setFocusPolicy(Qt::NoFocus);
    connect(OleDate, &QPushButton::clicked, this, &i_cntdatepickerold::dropDown);
}

void i_cntdatepickerold::dropDown() {
    const QDate shown = CALENDAR::shownFor(txtDate->date());
    QMenu list(this);
    auto* month = new QCalendarWidget;
    month->setSelectedDate(shown);
    auto* place = new QWidgetAction(&list);
    place->setDefaultWidget(month);
    list.addAction(place);
    connect(month, &QCalendarWidget::clicked, &list, &QWidget::close);
    list.exec(mapToGlobal(rect().bottomLeft()));
    txtDate->setFocus();
    txtDate->enterDate(month->selectedDate());
}

}  // namespace classes
