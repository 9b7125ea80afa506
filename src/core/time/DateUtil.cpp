#include "core/time/DateUtil.h"

#include "core/util/Utils.h"
#include "engine/time/Clock.h"

#include <cmath>
#include <cstdlib>
#include <ctime>

namespace game {
namespace {

std::string timeOfDay(const LocalTime& time) {
    return concat(Utils::zeroPad(time.hour, 2), ":", Utils::zeroPad(time.minute, 2), ":",
                  Utils::zeroPad(time.second, 2));
}

std::string zoneText() {
    const int east = -zoneOffsetMin();
    const int minutes = std::abs(east);
    return concat(east < 0 ? "GMT-" : "GMT+", Utils::zeroPad(minutes / 60, 2), Utils::zeroPad(minutes % 60, 2));
}

} // namespace

std::string DateUtil::getCurrentFullTimeString() {
    const LocalTime now = localTime(wallMs());
    return timeOfDay(now) + "." + Utils::zeroPad(now.ms, 3);
}

std::string DateUtil::getCurrentDateString() {
    static constexpr const char* WEEKDAYS[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    static constexpr const char* MONTHS[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                             "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const LocalTime now = localTime(wallMs());
    return concat(WEEKDAYS[now.weekday], " ", MONTHS[now.month - 1], " ", now.day, " ", timeOfDay(now), " ", zoneText(),
                  " ", now.year);
}

std::string DateUtil::getUtcString(std::int64_t seconds) {
    const std::time_t moment = seconds;
    std::tm time{};
    char text[40] = "";
    std::strftime(text, sizeof text, "%a %b %d %H:%M:%S %Y UTC", gmtime_r(&moment, &time));
    return text;
}

} // namespace game
