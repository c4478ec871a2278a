#include "classes/controls/calendar.h"

#include <QEvent>
#include <QMenu>
#include <QPainter>
#include <QScreen>
#include <QTextCharFormat>
#include <QToolButton>
#include <QVBoxLayout>

#include "classes/controls/pop_up.h"
#include "classes/look.h"
#include "classes/pictures.h"
#include "classes/resizer.h"
#include "core/asking.h"
#include "core/clock.h"
#include "core/configuration/settings.h"

namespace classes {

namespace {

constexpr int FirstYear = 1700;

// How the calendar was left, beside QDialog::Rejected.
enum { Closed = 1, Picked };

// Qt puts the list of months into a corner of the display where it has no room below its button.
class AtItsButton : public QObject {
   public:
    explicit AtItsButton(QToolButton& button) : QObject(&button), button_(button) {
        button.menu()->installEventFilter(this);
    }

   protected:
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::Show)
            button_.menu()->move(popUpPlace({button_.mapToGlobal(QPoint()), button_.size()},
                                            button_.menu()->size(),
                                            button_.screen()->availableGeometry()));
        return false;
    }

   private:
    QToolButton& button_;
};

}  // namespace

QDate CALENDAR::shownFor(const QDate& date) {
    const QDate today = core::today();
    if (!date.isValid()) return today;
    if (date.year() >= FirstYear) return date;
    core::asking().tell(
        "YEAR CHANGED TO CURRENT YEAR SO YOU CAN CHANGE IN DATE PICKTER!",
        QString("The year currently entered in this date field ( %1 ) is prior to 1700 and can NOT "
                "be changed using the data picker.  Therefore, the YEAR will be changed to the "
                "current year so you can use the date picker to correct or change it.\n\n"
                "If you need to enter a date with a year prior to 1700, you will need to enter it "
                "manually in the date field instead of using the date picker.")
            .arg(date.year()));
    return date.addYears(today.year() - date.year());  // 29 February becomes the 28th if need be
}

QCalendarWidget* CALENDAR::makeMonth(const QDate& date) {
    auto* month = new QCalendarWidget;
    month->setObjectName("oleCalendar");
    month->setMinimumDate(QDate(FirstYear, 1, 1));
    month->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    month->setSelectedDate(date);
    QPalette colours = month->palette();  // days of the months before and after
    colours.setColor(QPalette::Disabled, QPalette::Text, colours.color(QPalette::Mid));
    month->setPalette(colours);
    QTextCharFormat weekend;
    weekend.setForeground(look::Red);
    for (Qt::DayOfWeek day : {Qt::Saturday, Qt::Sunday})
        month->setWeekdayTextFormat(day, weekend);
    new AtItsButton(*month->findChild<QToolButton*>("qt_calendar_monthbutton"));
    month->findChild<QToolButton*>("qt_calendar_prevmonth")->setIcon(picture("calendar_prior"));
    month->findChild<QToolButton*>("qt_calendar_nextmonth")->setIcon(picture("calendar_next"));
    return month;
}

CALENDAR::CALENDAR(QWidget* parent, const QDate& date)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint),
      oleCalendar(makeMonth(date)),
      lblClose(new a_commandbutton("lblClose", "&Close")) {
    setObjectName("CALENDAR");
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(4, 4, 4, 4);
    lines->addWidget(oleCalendar);
    lines->addWidget(lblClose);
    connect(oleCalendar, &QCalendarWidget::clicked, this, [this] { done(Picked); });
    connect(oleCalendar, &QCalendarWidget::activated, this, [this] { done(Picked); });
    connect(lblClose, &QPushButton::clicked, this, [this] { done(Closed); });
}

void CALENDAR::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.setPen(palette().color(QPalette::Mid));
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}

QDate CALENDAR::pick(const QWidget& button, const QDate& date) {
    const QDate shown = shownFor(date);
    CALENDAR calendar(button.window(), shown);
    Resizer resizer(calendar);
    calendar.resize(resizer.sizeAt(core::settings().gnDefSS));
    resizer.layOut();
    calendar.move(popUpPlace(QRect(button.mapToGlobal(QPoint()), button.size()), calendar.size(),
                             popUpRoom(button)));
    calendar.oleCalendar->setFocus();
    const int left = calendar.exec();
    const QDate selected = calendar.oleCalendar->selectedDate();
    // An empty field stays empty when nothing was done in the calendar.
    const bool isTaken = left == Picked || selected != shown || date.isValid();
    return left != QDialog::Rejected && isTaken ? selected : date;
}

}  // namespace classes
