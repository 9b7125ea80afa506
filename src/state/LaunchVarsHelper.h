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
    static Text userTestGroup(); ///< no caller yet
    static int userIsNew() { return launchVars()["user_is_new"].toInt(); }
    static std::string userMarker() { return textOr("user_marker"); } ///< no caller yet
    static std::string lang() { return textOr("lang", "en"); }
    /// Without the parameter, the configuration's "auth_key".
    static std::string authKey();

    // The application and its groups on the social network.
    static std::string appID() { return textOr("app_id"); }             ///< no caller yet
    static std::string appURL() { return textOr("app_url"); }           ///< no caller yet
    static std::string appGroupID() { return textOr("sn_group_id"); }   ///< no caller yet
    static std::string appGroupURL() { return textOr("sn_group_url"); } ///< no caller yet
    static Text lirraGroupID() { return text("lirra_group_id"); }       ///< no caller yet
    static Text lirraGroupURL() { return text("lirra_group_url"); }     ///< no caller yet
    static bool isTestApp() { return !textOr("is_test").empty(); }      ///< no caller yet

    // Tracking.
    static std::string KtApiKey() { return textOr("kt_api_key"); }         ///< no caller yet
    static Text KtShortUniqueTrackingTag() { return text("kt_sutt_ucc"); } ///< no caller yet
    /// No caller yet.
    static Text KtUniqueTrackingTag() { return text(launchVars().has("kt_utt_tag") ? "kt_utt_tag" : "kt_utt_stream"); }
    static Text KtMmUid() { return text("kt_mm_uid") ? text("kt_mm_uid") : userID(); } ///< no caller yet
    static std::string keltoStatURL() { return textOr("kelto_stat_url"); }             ///< no caller yet
    static std::string keltoStatKey() { return textOr("kelto_stat_key"); }             ///< no caller yet
    static std::string keltoStatSecret() { return textOr("kelto_stat_secret"); }       ///< no caller yet

    // Offers.
    static bool crossPromoEnabled() { return !textOr("cross_promo").empty(); } ///< no caller yet
    static Text sqOfferKey() { return text("sq_offer_key"); }                  ///< no caller yet
    static std::string keltoOfferKey() { return textOr("kelto_offer_key"); }   ///< no caller yet
    static std::string getOffer() { return textOr("ad"); }                     ///< no caller yet

private:
    static Text text(std::string_view name);
    static std::string textOr(std::string_view name, std::string fallback = {});
};

} // namespace game
