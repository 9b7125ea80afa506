#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>
#include <vector>

namespace game {

/// Who asks a service; it chooses by that what to send.
struct Audience {
    /// The player as they are now, but for the sex.
    static Audience ofPlayer();
    Value toQuery() const;

    std::string country;
    int age = 0;
    int sex = 0;
    int level = 0; ///< of Mirel's world, from 1
    int paid = 0;  ///< User::is_crosspromo_paid()
    int daysIn = 0;
};

struct OffersServiceVO {
    std::string offerUrl;
    std::string appId;
    std::string userId;
    Audience audience;
    std::string mobileUserId;
};

struct InGameBannerVO {
    std::string bannerUrl;
    Audience audience;
};

/// When an offer or a banner may be shown.
struct ShowRules {
    static constexpr int NO_LIMIT = -1;

    explicit ShowRules(const Value& sent = {});

    int limit;      ///< for a day
    Value triggers; ///< by name: every how many times it asks for the dialog
};

struct PrizeVO {
    enum class Kind { Coins, Lives, Booster };

    Kind kind;
    int booster = 0;
    int count = 0;
};

/// One step of an offer.
struct StepsVO {
    enum class State { Open, Done, Paid };

    explicit StepsVO(const Value& step);
    bool isReachedAt(int level) const { return isInstall || count <= level; }

    Value sent; ///< as the service wrote it, but with only the prizes below
    std::string id;
    bool isInstall; ///< it asks for nothing but taking part
    int count;      ///< the level to reach
    State state;
    std::vector<PrizeVO> prize; ///< without those of an unknown kind, or with a count below 1
};

struct OfferVO {
    explicit OfferVO(const Value& offer);
    std::vector<StepsVO> openSteps() const;

    std::string id;
    std::string title;
    std::string link; ///< may be empty
    bool accepted;
    ShowRules rules;
    std::vector<StepsVO> steps;
};

} // namespace game
