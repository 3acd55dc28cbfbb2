#include "base/TimeText.h"

#include "base/Text.h"

using namespace std::chrono;

namespace
{
std::string TwoDigits(long long number)
{
    return (number < 10 ? "0" : "") + std::to_string(number);
}
} // namespace

std::string FormatClock(seconds passed)
{
    return Format("{0}:{1}", passed.count() / 60, TwoDigits(passed.count() % 60));
}

std::string FormatTimeRemainingCompact(seconds remaining)
{
    const hh_mm_ss time(abs(remaining) % days(1));
    if (remaining >= days(1))
        return Format("{0}d:{1}h", floor<days>(remaining).count(), TwoDigits(time.hours().count()));
    if (remaining >= hours(1))
        return Format("{0}h:{1}m", time.hours().count(), TwoDigits(time.minutes().count()));
    return Format("{0}m:{1}s", time.minutes().count(), TwoDigits(time.seconds().count()));
}

std::string FormatTimeUntil(seconds remaining)
{
    const hh_mm_ss time(abs(remaining) % days(1));
    return Format("{0}:{1}:{2}", time.hours().count(), TwoDigits(time.minutes().count()),
                  TwoDigits(time.seconds().count()));
}

std::string FormatAsDate(system_clock::time_point date)
{
    static constexpr const char* Weekdays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                               "Thursday", "Friday", "Saturday"};
    static constexpr const char* Months[] = {"January", "February", "March",     "April",   "May",      "June",
                                             "July",    "August",   "September", "October", "November", "December"};
    const sys_days day = floor<days>(date);
    const year_month_day calendar = day;
    const hh_mm_ss time(floor<minutes>(date - day));
    return Format("{0}, {1} {2}, {3} {4}:{5} {6}", Weekdays[weekday(day).c_encoding()],
                  Months[static_cast<unsigned>(calendar.month()) - 1], static_cast<unsigned>(calendar.day()),
                  static_cast<int>(calendar.year()), make12(time.hours()).count(), TwoDigits(time.minutes().count()),
                  is_am(time.hours()) ? "AM" : "PM");
}
