#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// The addresses and switches of the outside services, taken once from the configuration document. What the document
/// does not name stays empty, and whoever uses a setting checks for that.
struct ServerSettings {
    /// Also sets the addresses of IpManager and of the internet probe. Throws for a document without `soc`.
    static void setConfig(const Value& config);

    // The game server of each social network, and the save backend of the local ones.
    std::string SOCIAL_BACKEND_OK;
    std::string SOCIAL_BACKEND_MM;
    std::string SOCIAL_BACKEND_VK;
    std::string SOCIAL_BACKEND_FB;
    std::string MOBILE_BACKEND;

    // Further services.
    std::string POSTS_IMAGES_URL; ///< the folder of the pictures of wall posts
    std::string PUSH_TOKEN_URL;
    std::string VERIFY_PURCHASE;
    std::string REPORT_URL;   ///< takes uploaded logs
    std::string REPORT_EMAIL; ///< of the support
    std::string FB_ACTION_URL;
    std::string PING_HOST;       ///< the probe of the connection, fetched also before an update of the packs
    std::string updateServerURL; ///< serves the packs
    std::string STORE_LINK;      ///< the game's page in the store

    // Sign-in and sharing on Odnoklassniki and Moi Mir. No key of the configuration sets them.
    std::string OK_CONNECT_URL;
    std::string MM_CONNECT_URL;
    std::string OK_MOBILE_SHARE_URL;

    // Cross-promotion.
    std::string CROSS_PROMO_BANNER_URL;
    std::string CROSS_PROMO_OFFER_URL;
    std::string CROSS_PROMO_OFFER_APP_ID;
    bool BANNER_ENABLED = false;
    Value BANNER_DATA;

    Value INITIAL_USER; ///< laid over the user of every new save; undefined when there is none
};

ServerSettings& serverSettings();

} // namespace game
