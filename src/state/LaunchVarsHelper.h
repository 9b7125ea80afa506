#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace game {

/// The launch parameters by what they mean. Where a default is given, an empty text counts as absent.
class LaunchVarsHelper {
public:
    using Text = std::optional<std::string>;

    LaunchVarsHelper() = delete;

    /// Keeps the object for the run. The log gets the names, never the values.
    static void init(Value parameters);
    /// Null before `init`.
    static Value launchVars();
    /// Whether some part of the game reads a parameter of that name.
    static bool isKnown(std::string_view name);

    // The player.
    static Text userID() { return text("user_social_id"); }
    static Text userTestGroup(); ///< nothing here calls it
    static int userIsNew() { return launchVars()["user_is_new"].toInt(); }
    static std::string userMarker() { return textOr("user_marker"); } ///< nothing here calls it
    static std::string lang() { return textOr("lang", "en"); }
    /// Without the parameter, the configuration's "auth_key".
    static std::string authKey();

    // The application and its groups on the social network.
    static std::string appID() { return textOr("app_id"); }             ///< nothing here calls it
    static std::string appURL() { return textOr("app_url"); }           ///< nothing here calls it
    static std::string appGroupID() { return textOr("sn_group_id"); }   ///< nothing here calls it
    static std::string appGroupURL() { return textOr("sn_group_url"); } ///< nothing here calls it
    static Text lirraGroupID() { return text("lirra_group_id"); }       ///< nothing here calls it
    static Text lirraGroupURL() { return text("lirra_group_url"); }     ///< nothing here calls it
    static bool isTestApp() { return !textOr("is_test").empty(); }      ///< nothing here calls it

    // Tracking.
    static std::string KtApiKey() { return textOr("kt_api_key"); }         ///< nothing here calls it
    static Text KtShortUniqueTrackingTag() { return text("kt_sutt_ucc"); } ///< nothing here calls it
    /// Nothing here calls it.
    static Text KtUniqueTrackingTag() { return text(launchVars().has("kt_utt_tag") ? "kt_utt_tag" : "kt_utt_stream"); }
    static Text KtMmUid() { return text("kt_mm_uid") ? text("kt_mm_uid") : userID(); } ///< nothing here calls it
    static std::string keltoStatURL() { return textOr("kelto_stat_url"); }             ///< nothing here calls it
    static std::string keltoStatKey() { return textOr("kelto_stat_key"); }             ///< nothing here calls it
    static std::string keltoStatSecret() { return textOr("kelto_stat_secret"); }       ///< nothing here calls it

    // Offers.
    static bool crossPromoEnabled() { return !textOr("cross_promo").empty(); } ///< nothing here calls it
    static Text sqOfferKey() { return text("sq_offer_key"); }                  ///< nothing here calls it
    static std::string keltoOfferKey() { return textOr("kelto_offer_key"); }   ///< nothing here calls it
    static std::string getOffer() { return textOr("ad"); }                     ///< nothing here calls it

private:
    static Text text(std::string_view name);
    static std::string textOr(std::string_view name, std::string fallback = {});
};

} // namespace game
