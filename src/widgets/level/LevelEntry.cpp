#include "widgets/level/LevelEntry.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "player/catalog/LocationList.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "state/ScreenState.h"
#include "ui/root/BackLoading.h"
#include "widgets/level/LevelFacts.h"

#include <utility>

namespace game {

namespace {

/// A level that was chosen while a login is under way. The login may yet fall back to a save that has not come as far,
/// where a win would not count.
class EntryAfterLogin : public Object {
public:
    EntryAfterLogin() {
        EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED_CANCEL, this, [this] {
            if (const auto enter = std::exchange(_enter, nullptr))
                enter();
        });
        EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, [this] {
            // Another save, another map: the player chooses anew.
            if (std::exchange(_enter, nullptr) && !screenState().changingScreen)
                BackLoading::removeSpinner();
        });
    }

    void wait(std::function<void()> enter) {
        _enter = std::move(enter);
        BackLoading::addSpinner(1.5, 0.1, "A login is under way");
    }

private:
    std::function<void()> _enter;
};

} // namespace

Value LevelEntry::amuletsFor(int level) {
    return Value::object({{"level_id", level}});
}

void LevelEntry::enter(int level, const Value& amulets, std::string logChannel) {
    // Every save has come to the first level, and nothing holds a new player up.
    if (MobileNetworkingManager::isSwitching() && level != LocationList::LEVELS_OFFSET + 1)
        return runState<EntryAfterLogin>().wait([=] { enter(level, amulets, logChannel); });
    // The dialog has come back after a login: a win would not count for who is there now.
    if (!LevelFacts::isReached(level))
        return BackLoading::removeSpinner();

    const auto onError = [logChannel = std::move(logChannel)](const std::string& reason) {
        Log::e(logChannel, "Error Start Level", reason);
        BackLoading::removeSpinner();
    };
    // No owner: the dialog is gone by then, and the life is paid.
    Connection::startLevel(
        amulets, [level] { Display::startLevel(level); }, onError);
}

} // namespace game
