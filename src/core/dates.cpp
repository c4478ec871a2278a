#include "core/dates.h"

#include <QRegularExpression>

#include "core/asking.h"
#include "core/clock.h"

namespace core {

namespace {

// Not from the system: its names follow the user's language.
const QString MonthNames[] = {"January",   "February", "March",    "April",
                              "May",       "June",     "July",     "August",
                              "September", "October",  "November", "December"};
const QString DayNames[] = {"Monday", "Tuesday",  "Wednesday", "Thursday",
                            "Friday", "Saturday", "Sunday"};

QString twoDigits(int number) { return QString("%1").arg(number, 2, 10, QChar('0')); }

QString monthAndDay(const QDate& date) {
    return twoDigits(date.month()) + "/" + twoDigits(date.day()) + "/";
}

QString twelveHours(const QTime& time) {
    const int hour = time.hour() % 12 == 0 ? 12 : time.hour() % 12;
    return twoDigits(hour) + time.toString(":mm:ss") + (time.hour() < 12 ? " AM" : " PM");
}

QDate lastOfMonth(const QDate& date) {
    return QDate(date.year(), date.month(), date.daysInMonth());
}

}  // namespace

QString SayDate(const QDateTime& ldDate, int lnFormat) {
    const QDate date = ldDate.date();
    if (!date.isValid()) return {};
    const QString month = MonthNames[date.month() - 1];
    const QString weekday = DayNames[date.dayOfWeek() - 1];
    const QString day = QString::number(date.day());
    const QString year = QString::number(date.year());
    const QString dayMonthYear = day + "-" + month.left(3) + "-" + year;
    switch (lnFormat) {
        case 2:
            return weekday + " " + month + " " + day + ", " + year;
        case 3:
            return month.left(3) + ". " + day + ", " + year;
        case 4:
            return monthAndDay(date) + year.rightJustified(4);
        case 5:
            return weekday + ", " + QString::number(date.month()) + "/" + day;
        case 6:
            return weekday.left(3) + " " + dayMonthYear;
        case 7:
            return weekday.left(3) + " " + dayMonthYear + " " + twelveHours(ldDate.time());
        case 8:
            return dayMonthYear;
        case 9:
            return monthAndDay(date) + year;
        case 10:
            return monthAndDay(date) + twoDigits(date.year() % 100);
        default:
            return month + " " + day + ", " + year;
    }
}

QString SayDate(const QDate& ldDate, int lnFormat) {
    return SayDate(QDateTime(ldDate, QTime(0, 0), Qt::UTC), lnFormat);
}

QString Period::text(int lnFormat) const {
    return (first.isValid() ? SayDate(first, lnFormat) : "BEGINNING") + " TO " +
           (last.isValid() ? SayDate(last, lnFormat) : "END");
}

QString DTOSL(const QDate& ldDateMem) {
    if (!ldDateMem.isValid()) return {};
    return monthAndDay(ldDateMem) + QString::number(ldDateMem.year()).rightJustified(4, '0');
}

QString SayTime(int lnFormat) {
    const QTime time = now().time();
    return lnFormat == 2 ? twelveHours(time) : time.toString("HH:mm:ss");
}

QDate typedDate(QStringView text) {
    static const QRegularExpression figures(
        R"(^\s*(\d\d?)\s*[-/.]\s*(\d\d?)\s*[-/.]\s*(\d\d\d\d|\d\d?)\s*$)");
    const QRegularExpressionMatch found = figures.match(text.toString());
    if (!found.hasMatch()) return {};
    int year = found.captured(3).toInt();
    if (found.capturedLength(3) <= 2) year += year < 50 ? 2000 : 1900;
    return QDate(year, found.captured(1).toInt(), found.captured(2).toInt());
}

bool Valid_Date(const QString& lcDate) {
    if (typedDate(lcDate).isValid()) return true;
    asking().tell(
        "Invalid Date Entered!",
        "An incorrect date was entered!  Dates must be entered in the format MM/DD/YY and "
        "must be a valid date.",
        Icon::Stop);
    return false;
}

QDate IDD(const QDate& id_date, char id_period, char id_factor, int id_number, char id_lday,
          std::optional<int> id_maxday) {
    const int number = id_factor == 'A' ? id_number : -id_number;
    const bool monthEnds = id_lday == 'Y' && LDOM(id_date);
    QDate date = id_date;
    switch (id_period) {
        case 'D':
            date = id_date.addDays(number);
            break;
        case 'W':
            date = id_date.addDays(7 * qint64(number));
            break;
        case 'M':
            date = id_date.addMonths(number);
            break;
        case 'Y':
            date = id_date.addYears(number);
            break;
    }
    if (monthEnds && (id_period == 'M' || id_period == 'Y')) date = lastOfMonth(date);
    if (id_maxday && date.day() > *id_maxday) date.setDate(date.year(), date.month(), *id_maxday);
    return date;
}

bool LDOM(const QDate& last_date) {
    return last_date.isValid() && last_date.day() == last_date.daysInMonth();
}

int MaxDays(int cmonth, int cyear) { return QDate(cyear, cmonth, 1).daysInMonth(); }

}  // namespace core
