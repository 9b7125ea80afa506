#include "player/saves/Accounts.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/formats/Checksums.h"
#include "player/saves/SaveCache.h"
#include "player/saves/Saves.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

#include <map>

namespace game {
namespace {

// In a save until its first login has got through. A server gives no account's place to such a one.
constexpr const char* BORROWED = "borrowed";
constexpr const char* FROM_NOBODY = "nobody"; ///< its value in a new save; in a copy of a guest's it is true

/// The field of a save's `user` that names its owner. The save of "no" belongs to the device, whatever its id.
const std::map<std::string, std::string> OWNER_FIELDS = {{CurrentNetwork::FBMOBILE, "uid_fb"},
                                                         {CurrentNetwork::VKMOBILE, "uid_vk"},
                                                         {CurrentNetwork::GAME_SERVICE, "uid_gpg"},
                                                         {CurrentNetwork::ADV, "uid_adv"}};

Value saveIn(const std::string& store) {
    return runState<SaveCache>().get(store);
}

std::string ownerOn(const std::string& network) {
    const auto field = OWNER_FIELDS.find(network);
    return field == OWNER_FIELDS.end() ? "" : saveIn(Saves::PREFIX_SAVE_NAME + network)["user"][field->second].toText();
}

Value lender() {
    return saveIn(Saves::PREFIX_SAVE_NAME + CurrentNetwork::network())[BORROWED];
}

/// An id comes from outside, and may be no name of a file.
std::string storeAside(const std::string& network, const std::string& id) {
    return concat(Saves::PREFIX_SAVE_NAME, network, "/", md5(id));
}

Value startOver(const std::string& store) {
    Log::i("[Connection]", "clearAndNewSave - " + store);
    return Saves::createNewSave();
}

/// What was paid for as a guest stays the guest's.
void borrow(Value save) {
    save.set(BORROWED, true).set(Saves::WHEEL_BOUGHT, {}).set(Saves::WHEEL_PRIZE, {});
    save["user"].set(Saves::PURCHASES, {});
}

} // namespace

std::string Accounts::on(const std::string& network) {
    const std::string owner = ownerOn(network);
    return owner.empty() ? network : concat(network, "/", owner);
}

std::string Accounts::current() {
    return on(CurrentNetwork::network());
}

bool Accounts::isCurrent(const std::string& account) {
    return storeOf(account) == Saves::PREFIX_SAVE_NAME + CurrentNetwork::network();
}

std::string Accounts::missed() {
    const std::string last =
        SharedManager::getSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK).toText();
    return last.empty() || CurrentNetwork::isLocal(last) || !CurrentNetwork::isNO() ? "" : on(last);
}

std::string Accounts::storeOf(const std::string& account) {
    const size_t end = std::min(account.find('/'), account.size());
    const std::string network = account.substr(0, end);
    return end == account.size() || account == on(network) ? Saves::PREFIX_SAVE_NAME + network
                                                           : storeAside(network, account.substr(end + 1));
}

bool Accounts::hasSave(const std::string& account) {
    const Value save = saveIn(storeOf(account));
    return save["user"].isObject() && !save[BORROWED].truthy();
}

void Accounts::enter(const std::string& id, std::string owner) {
    const std::string network = CurrentNetwork::network(), store = Saves::PREFIX_SAVE_NAME + network;
    SaveCache& cache = runState<SaveCache>();
    if (isBorrowed())
        cache.erase(store);

    if (owner.empty())
        owner = ownerOn(network);
    const bool isAnothers = !owner.empty() && !id.empty() && owner != id;
    if (isAnothers) {
        Log::w("[Connection]", "Save Belongs To Another User", network);
        cache.move(store, storeAside(network, owner));
    }
    if (!saveIn(store)["user"].isObject())
        cache.move(storeAside(network, id), store);

    const bool isFirst = !saveIn(store)["user"].isObject();
    Value save = isFirst && isAnothers ? startOver(store) : Saves::load("", false);
    if (isFirst && !isAnothers && !CurrentNetwork::isLocal(network))
        borrow(save);
    else if (isFirst)
        save.set(BORROWED, FROM_NOBODY);
    if (const auto field = OWNER_FIELDS.find(network); !id.empty())
        save["user"].set(field == OWNER_FIELDS.end() ? "uid" : field->second, id);
    if (network == CurrentNetwork::GAME_SERVICE)
        save.set("gs_uid", id);
    Saves::save(save);
    // Were the store left empty, the next run would fill it from a lower network.
    if (isFirst)
        Saves::writeAllSaves();
}

bool Accounts::isUnconfirmed() {
    return lender().truthy();
}

bool Accounts::isBorrowed() {
    return isUnconfirmed() && lender() != FROM_NOBODY;
}

void Accounts::confirm() {
    Saves::save(Value::object({{BORROWED, {}}}));
}

} // namespace game
