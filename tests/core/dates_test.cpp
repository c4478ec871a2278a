#include "core/dates.h"

#include <gtest/gtest.h>

#include "core/clock.h"
#include "support/answers.h"

using namespace core;

namespace {

QDate day(const char* iso) { return QDate::fromString(iso, Qt::ISODate); }

struct Clock {
    explicit Clock(const char* iso) { stopClockAt(QDateTime::fromString(iso, Qt::ISODate)); }
    ~Clock() { stopClockAt({}); }
};

TEST(Dates, SayDate) {
    const QDateTime monday(QDate(2012, 3, 5), QTime(14, 30, 15));
    const char* texts[] = {
        "March 5, 2012",  "Monday March 5, 2012",       "Mar. 5, 2012", "03/05/2012", "Monday, 3/5",
        "Mon 5-Mar-2012", "Mon 5-Mar-2012 02:30:15 PM", "5-Mar-2012",   "03/05/2012", "03/05/12"};
    for (int format = 1; format <= 10; ++format)
        EXPECT_EQ(SayDate(monday, format), texts[format - 1]) << format;
    EXPECT_EQ(SayDate(monday, 0), "March 5, 2012");
    EXPECT_EQ(SayDate(monday, 11), "March 5, 2012");

    EXPECT_EQ(SayDate(day("2012-05-05"), 3), "May. 5, 2012");
    EXPECT_EQ(SayDate(day("2012-03-05"), 7), "Mon 5-Mar-2012 12:00:00 AM");
    EXPECT_EQ(SayDate(QDate(812, 3, 5), 4), "03/05/ 812");
    EXPECT_EQ(SayDate(QDate(812, 3, 5), 9), "03/05/812");
    EXPECT_EQ(SayDate(day("2005-12-31"), 10), "12/31/05");
    EXPECT_EQ(SayDate(QDate(), 7), "");
    EXPECT_EQ(DTOSL(day("2012-03-05")), "03/05/2012");
}

TEST(Dates, SayTime) {
    for (const auto& [time, text] :
         {std::pair("12:05:00", "12:05:00 PM"), std::pair("00:05:00", "12:05:00 AM"),
          std::pair("13:05:00", "01:05:00 PM"), std::pair("09:05:00", "09:05:00 AM")}) {
        const Clock clock(("2012-03-05T" + std::string(time)).c_str());
        EXPECT_EQ(SayTime(), time);
        EXPECT_EQ(SayTime(2), text);
    }
}

TEST(Dates, Steps) {
    const struct {
        const char* from;
        char period, factor;
        int number;
        char lastDay;
        std::optional<int> latest;
        const char* to;
    } steps[] = {
        {"2012-01-31", 'M', 'A', 1, 'Y', {}, "2012-02-29"},
        {"2012-01-30", 'M', 'A', 1, 'Y', {}, "2012-02-29"},
        {"2012-04-30", 'M', 'A', 1, 'Y', {}, "2012-05-31"},
        {"2012-04-30", 'M', 'A', 1, 'N', {}, "2012-05-30"},
        {"2011-02-28", 'Y', 'A', 1, 'Y', {}, "2012-02-29"},
        {"2011-02-28", 'Y', 'A', 1, 'N', {}, "2012-02-28"},
        {"2012-02-29", 'Y', 'S', 1, 'Y', {}, "2011-02-28"},
        {"2012-12-31", 'M', 'A', 12, 'Y', {}, "2013-12-31"},
        {"2012-12-31", 'Y', 'S', 1, 'Y', {}, "2011-12-31"},
        {"2012-11-15", 'M', 'A', 3, 'N', {}, "2013-02-15"},
        {"2013-02-15", 'M', 'S', 3, 'N', {}, "2012-11-15"},
        {"2012-03-20", 'M', 'A', 1, 'N', 15, "2012-04-15"},
        {"2012-03-10", 'M', 'A', 1, 'N', 15, "2012-04-10"},
        {"2012-01-31", 'D', 'A', 1, 'Y', {}, "2012-02-01"},
        {"2012-03-05", 'W', 'S', 1, 'N', {}, "2012-02-27"},
        {"2012-03-05", 'Q', 'A', 1, 'N', {}, "2012-03-05"},
    };
    for (const auto& step : steps)
        EXPECT_EQ(
            IDD(day(step.from), step.period, step.factor, step.number, step.lastDay, step.latest),
            day(step.to))
            << step.from << " " << step.period << step.factor << step.number;
    EXPECT_EQ(MaxDays(2, 2012), 29);
    EXPECT_EQ(MaxDays(12, 2012), 31);
}

TEST(Dates, TypedInFigures) {
    EXPECT_EQ(typedDate(u"03/05/2012"), day("2012-03-05"));
    EXPECT_EQ(typedDate(u" 3-5-12 "), day("2012-03-05"));
    EXPECT_EQ(typedDate(u"12/31/49"), day("2049-12-31"));
    EXPECT_EQ(typedDate(u"12/31/50"), day("1950-12-31"));
    for (const char* none : {"", "  /  /  ", "13/01/12", "02/29/2011", "3/5", "3/5/201", "3/5/12x"})
        EXPECT_FALSE(typedDate(QString(none)).isValid()) << none;

    EXPECT_TRUE(Valid_Date("03/05/12"));
    Answers answers;
    answers.expect("Invalid Date Entered!");
    EXPECT_FALSE(Valid_Date("02/30/12"));
    EXPECT_EQ(
        answers.texts.back(),
        "An incorrect date was entered!  Dates must be entered in the format MM/DD/YY and must "
        "be a valid date.");
    EXPECT_EQ(answers.messages.back().icon, Icon::Stop);
}

}  // namespace
