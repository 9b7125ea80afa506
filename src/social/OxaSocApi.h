#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"
#include "social/networks/SocApiNetwork.h"
#include "state/CurrentNetwork.h"
#include "state/SocApiUser.h"

#include <functional>
#include <string>

namespace game {

class IGameService;

/// The one door to the current login network. It makes the network's adapter, loads the player's profile and friends
/// through it, and tells when that is done. The codes and flags (`network()`, `isNO()`, `isFb()`) are its base's.
class OxaSocApi : public CurrentNetwork {
public:
    static constexpr const char* LOG_CH = "[OxaSocApi]";

    // The codes of the networks' web pages; they have no adapter.
    static constexpr const char* FB = "fb"; ///< nothing here uses it
    static constexpr const char* VK = "vk"; ///< nothing here uses it
    static constexpr const char* OK = "ok";
    static constexpr const char* MM = "mm"; ///< nothing here uses it

    static constexpr const char* PERMISSION_USER_FRIENDS = "user_friends";
    static constexpr const char* PERMISSION_PUBLIC_PROFILE = "public_profile";
    static constexpr const char* PERMISSION_PUBLISH_ACTIONS = "publish_actions";
    static constexpr const char* PERMISSION_USER_BIRTHDAY = "user_birthday";
    static constexpr const char* PERMISSION_USER_LIKES = "user_likes"; ///< nothing here uses it

    // Starting, at the application's start and after every change of network.
    /// Takes the network from `params["network"]` when that has an adapter, makes the adapter and loads. Ends with
    /// NetworkEvent::INIT_OK and then the callback; on a local network before it returns, so subscribe first.
    /// Throws while the current network is VKontakte.
    static void init(const Value& params, std::function<void()> callback = {}, Object* owner = nullptr);
    /// Gives up a load that has failed: it reports nothing and writes nothing more. Adapter and network stay.
    static void disableApi();
    /// Carries NetworkEvent::API_READY and INIT_OK.
    static Dispatcher& dispatcher();

    // The network.
    /// None before the first `init`, and replaced by the next one.
    static SocApiNetwork* api();
    /// Whether the adapter is Facebook's. During a change of network this follows later than `isFb()`.
    static bool isFbAdapter();
    static bool isRUSoc() { return isVK() || isOK() || isMM(); } ///< nothing here calls it
    static bool isMobage() { return network() == "mbg"; }        ///< nothing here calls it
    static bool isMixi() { return network() == "mixi"; }         ///< nothing here calls it
    /// What the social adapters sign commands with: a secret.
    static std::string auth_key();
    /// The game's page on Facebook, to which posts link.
    static std::string APP_URL();
    static std::string APP_GROUP_URL(); ///< nothing here calls it

    // The player on it. The texts are "" without an adapter.
    static std::string network_user_id();
    static std::string language();
    static std::string loginData();
    /// None until the first load has brought it.
    static SocApiUser* socApiUser();
    /// The id as the statistics know it: its checksum, in decimal. Without an id, that of the player.
    static std::string KT_network_user_id(std::string id = {});

    // The parameters of the last `init`; always an object.
    static Value launchvars();
    static std::string getVkReferrer();
    static std::string advId();      ///< nothing here calls it
    static std::string privateKey(); ///< nothing here calls it

    // Telling the world.
    /// Posts a story on Facebook. Elsewhere nothing happens, and neither callback is called.
    static void fbAction(const OpenGraphPost& post);
    /// `index` is the number of a completed location of that world, or the id of a mine whose boss was beaten.
    static void unlockAchievement(int index, bool isMine, bool isMirelWorld = false);

    /// The platform's game service, once it has been started; none before.
    static IGameService* gameService();
    static void setGameService(Ref<IGameService> service);
};

} // namespace game
