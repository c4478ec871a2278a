// The calendar that opens below a date field. It stays until a day is clicked or it is closed.
#pragma once

#include <QCalendarWidget>
#include <QDialog>

#include "classes/controls/buttons.h"

namespace classes {

class CALENDAR : public QDialog {
    Q_OBJECT

   public:
    // The picked day; `date` when none was. No date shows today.
    static QDate pick(const QWidget& button, const QDate& date);
    // The day that a calendar shows for a date. Tells when that is in another year.
    static QDate shownFor(const QDate& date);
    // The month alone, for whoever places it elsewhere.
    static QCalendarWidget* makeMonth(const QDate& date);

   private:
    CALENDAR(QWidget* parent, const QDate& date);
    void paintEvent(QPaintEvent* event) override;

    QCalendarWidget* const oleCalendar;
    a_commandbutton* const lblClose;
};

}  // namespace classes
