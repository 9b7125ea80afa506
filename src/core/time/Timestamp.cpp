#include "core/time/Timestamp.h"

#include "core/util/Utils.h"

#include <cmath>

namespace game {

std::string Timestamp::formatTime(double seconds, int parts) {
    const double whole = seconds > 0 ? std::floor(seconds) : 0;
    const double hours = std::floor(whole / 3600);
    const double minutes = std::floor(std::fmod(whole, 3600) / 60);
    const double rest = std::fmod(whole, 60);
    if (parts <= 0)
        return concat(rest);
    if (parts == 1)
        return concat(minutes, ":", Utils::zeroPad(rest, 2));
    return concat(hours, ":", Utils::zeroPad(minutes, 2), ":", Utils::zeroPad(rest, 2));
}

} // namespace game
