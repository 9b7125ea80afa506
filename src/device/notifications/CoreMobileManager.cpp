#include "device/notifications/CoreMobileManager.h"

#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "engine/base/RunState.h"
#include "engine/services/Notifications.h"
#include "engine/services/Services.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "player/saves/Lives.h"
#include "social/friends/FriendsManager.h"

#include <algorithm>

namespace game {
namespace {

constexpr double DAY_SECONDS = 24 * 60 * 60;

struct Wheel {
    std::function<bool()> canPush;
};

// Seconds until there is something to come back for; 0 for never.

double untilAllLives() {
    const User& user = player();
    if (user.life() >= user.max_life() || user.life_restored_sec() <= 0)
        return 0;
    return (user.max_life() - user.life() - 1.0) * Lives::refillPeriod() + user.lifeRestoreRemainingTime();
}

double untilWheel() {
    const auto& canPush = runState<Wheel>().canPush;
    return canPush && canPush() ? DAY_SECONDS : 0;
}

double untilAllMines() {
    double longest = 0;
    for (const auto& mine : CraftResources::getMines())
        longest = std::max<double>(longest, mine->getTimeLeftToRestore());
    return longest;
}

struct Reminder {
    int id;
    const char* token;
    bool CoreMobileManager::Allowed::*kind;
    double (*seconds)();
};

constexpr Reminder REMINDERS[] = {
    {CoreMobileManager::LIVES_ID, "push_mob_text_lives", &CoreMobileManager::Allowed::lives, untilAllLives},
    {CoreMobileManager::WHEEL_ID, "push_mob_text_4", &CoreMobileManager::Allowed::others, untilWheel},
    {CoreMobileManager::MINE_WHEEL_ID, "push_mob_text_mine", &CoreMobileManager::Allowed::others, untilAllMines},
};

} // namespace

void CoreMobileManager::initAFKLocalPushes(Allowed allowed) {
    const size_t friends = FriendsManager::isInstance() ? FriendsManager::instance().appFriends().size() : 0;
    for (const Reminder& reminder : REMINDERS) {
        const double seconds = allowed.*reminder.kind ? reminder.seconds() : 0;
        if (seconds <= 0)
            continue;
        Log::i("[CoreMobileManager]", "Schedule Notification", reminder.id, "in", seconds);
        services().notifications().schedule(reminder.id, seconds, LangManager::get(reminder.token),
                                            Value::object({{"friends", friends}}));
    }
}

void CoreMobileManager::setWheelCanPush(std::function<bool()> canPush) {
    runState<Wheel>().canPush = std::move(canPush);
}

} // namespace game
