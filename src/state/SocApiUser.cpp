/*
 * Derives from the raw network strings of a person a key for request locks, a year of birth, an
 * age and a log line. The age rests on the year, which is told by its shape alone.
 */
#include "state/SocApiUser.h"

#include "core/util/Texts.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Value.h"
#include "engine/time/Clock.h"
#include "state/CurrentNetwork.h"

namespace game {
namespace {

/// An id with a leading zero, or with more digits than a double holds, is none.
bool isNumeric(const std::string& id) {
    return text(Value(id).toNumber()) == id;
}

} // namespace

const std::string& SocApiUser::hash() const {
    // Later changes of name or sex leave a stored key as it is. An empty result is not kept, so it
    // is worked out again at the next call.
    if (_hash.empty()) {
        const bool isToken = CurrentNetwork::isFb() && !isNumeric(network_id);
        _hash = isToken ? md5(first_name + last_name + "_" + sex) : network_id;
    }
    return _hash;
}

std::string SocApiUser::birthYear() const {
    auto parts = split(bdate, '-');
    if (parts.size() != 3)
        parts = split(bdate, '.');
    // The year is the four-character part at either end: the first of "1990-05-17", the last of
    // "17.05.1990". A date without a year, such as "17.05", has two parts and falls through.
    if (parts.size() == 3)
        for (const std::string_view part : {parts[0], parts[2]})
            if (part.size() == 4)
                return std::string(part);
    return UNKNOWN_YEAR;
}

int SocApiUser::getAge() const {
    const std::string year = birthYear();
    // Only years are subtracted, so month and day play no part: 1990 gives 30 throughout 2020.
    return year == UNKNOWN_YEAR ? 0 : localTime(wallMs()).year - Value(year).toInt();
}

std::string SocApiUser::toString() const {
    return "SocApiUser{network_id=" + network_id + ",online=" + Value(online).toText() +
           ",jammed=" + Value(jammed).toText() + ",last_days_visit=" + std::to_string(last_days_visit) +
           ",paying=" + std::to_string(paying) + "}";
}

} // namespace game
