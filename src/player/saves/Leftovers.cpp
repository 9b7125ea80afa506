#include "player/saves/Leftovers.h"

#include "player/saves/Saves.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* LAST_TICKET = "last_wheel_prize"; ///< in the save: of the last prize that was granted to it

void takeSpins(Value save, const Value& rolls, const Value& prize) {
    save.set(Saves::WHEEL_BOUGHT, rolls.toInt());
    if (prize.isObject() && prize["ticket"] != save[LAST_TICKET])
        save.set(Saves::WHEEL_PRIZE, prize.copy());
}

} // namespace

void Leftovers::moveInto(const std::string& store, const Value& save) {
    const std::string network = store.substr(std::string_view(Saves::PREFIX_SAVE_NAME).size());
    const std::string rolls = Saves::WHEEL_BOUGHT + network, prize = Saves::WHEEL_PRIZE + network;
    const Value settings = CachedSharedManager::getData(SharedManager::KEY_COOKIES);
    if (!save["user"].isObject() || (settings[rolls].isUndefined() && settings[prize].isUndefined()))
        return;
    // A run that ended between the two writes has them in the save already.
    if (!save.has(Saves::WHEEL_BOUGHT))
        takeSpins(save, settings[rolls], settings[prize]);
    if (!SharedManager::setSettings(store, save))
        return;
    // At once: somebody else's save may lie in the store in the next run.
    CachedSharedManager::setData(SharedManager::KEY_COOKIES, Value::object({{rolls, {}}, {prize, {}}}));
    CachedSharedManager::forceFlushShared();
}

} // namespace game
