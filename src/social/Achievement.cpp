#include "social/Achievement.h"

#include "core/config/Config.h"

namespace game {
namespace {

/// They were registered location by location, each after its two mines; the last location has none. Then came the
/// Mirel world.
int registrationNumber(int index, bool isMine, bool isMirelWorld) {
    constexpr int MAIN_WORLD = Achievement::MAIN_LOCATIONS + Achievement::MINES;
    if (isMine)
        return index + (index - 1) / 2;
    if (isMirelWorld)
        return MAIN_WORLD + index;
    return index == Achievement::MAIN_LOCATIONS ? MAIN_WORLD : 3 * index;
}

} // namespace

std::optional<std::string> Achievement::getExternalAchievementID(int index, bool isMine, bool isMirelWorld) {
    const int count = isMine ? MINES : isMirelWorld ? MIREL_LOCATIONS : MAIN_LOCATIONS;
    if (index < 1 || index > count)
        return std::nullopt;
    const int number = registrationNumber(index, isMine, isMirelWorld);
    const Value registered = Config::getSetting("achievements", false)[number - 1];
    if (registered.truthy())
        return registered.toText();
    return (number < 10 ? "mirelspotions_ac0" : "mirelspotions_ac") + std::to_string(number);
}

} // namespace game
