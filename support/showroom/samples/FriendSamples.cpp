// Login, mail and asking friends.
#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "engine/formats/Json.h"
#include "engine/time/Run.h"
#include "friends/leaderboard/Leaderboard.h"
#include "rules/LevelParams.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsAllList.h"
#include "social/friends/FriendsAppList.h"
#include "social/friends/FriendsLock.h"
#include "state/CurrentNetwork.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using Kind = FriendRequest;

/// A page of letters, for a player who has room for a life.
Sample mail(std::string state, std::vector<Showroom::Letter> letters) {
    return {Dialogs::PopupMail, std::move(state), [letters] {
                Showroom::joinPracticeFriends();
                Showroom::changeUser({{"life", 2}});
                Showroom::receive(letters);
            }};
}

void askedSomeAlready() {
    Showroom::joinPracticeFriends();
    Showroom::changeUser({{"life", 0}});
    for (const char* name : {"Leo", "Mia"})
        FriendsLock::instance().addToLock(FriendsManager::instance().getFriendById(name)->hash(),
                                          Kind::FRIEND_REQUEST_INVITE);
}

Sample news(std::string state, const char* gift) {
    const Value record = parseJson(concat(R"({"banner": "spring", "post": "DAILY", "gift_data": )", gift, "}"));
    return {Dialogs::PopupNews({record}), std::move(state), [] {
                IpManager::setURL_PREFIX("http:");
                Config::setSetting("HTTP_SERVER", "showroom.test");
                Showroom::servePicture(IpManager::serverURL() + "/assets/posting/", "practice/greta.png");
            }};
}

/// Without a network it has no friends.
Sample leaderboard(std::string state, const char* network = nullptr) {
    static constexpr int LEVEL = 1007;
    const auto fillLists = [network] {
        if (!network)
            return;
        Showroom::joinPracticeFriends();
        CurrentNetwork::setNetwork(network);
        const FriendsManager& friends = FriendsManager::instance();
        FriendsAllList::setAllFriends(friends.allFriends());
        FriendsAppList::setAppFriends(friends.appFriendsHash().getKeys());
        FriendsAppList::setTopScoresForLevel(
            LEVEL, parseJson(R"([{"user_id": "Yuki", "score": 190}, {"user_id": "Otto", "score": 131}])"));
    };
    const auto open = [] {
        LevelParams::addLevelData(LEVEL, Value::object({{"id", LEVEL}}));
        const auto panel = make<Leaderboard>(LEVEL, 150);
        panel->setPosition(360, 150);
        Root3d::instance().add(panel);
        step(100);
        return panel.get();
    };
    return {.state = std::move(state), .before = fillLists, .screen = "Leaderboard", .open = open};
}

} // namespace

Samples friendSamples() {
    return {
        {Dialogs::PopupFBLogin},
        {Dialogs::PopupFacebookConnect},
        {Dialogs::PopupMail, "not logged in"},
        mail("empty", {}),
        mail("lives and gifts", {{"Anna", Kind::FRIEND_REQUEST_LIFE},
                                 {"Yuki", Kind::FRIEND_REQUEST_SEND_LIFE},
                                 {"Otto", Kind::FRIEND_REQUEST_COIN},
                                 {"Noor", Kind::FRIEND_REQUEST_SEND_GIFT},
                                 {"Leo", Kind::FRIEND_REQUEST_SEND_GIFT},
                                 {"Greta", Kind::FRIEND_SEND_LIFE_THANKS}}),
        mail("help", {{"Pavel", Kind::FRIEND_REQUEST_UNLOCK},
                      {"Amara", Kind::FRIEND_HELP_JAMMED},
                      {"Greta", Kind::FRIEND_ACCEPTED_INVITATION},
                      {"Mateo", Kind::FRIEND_REQUEST_INVITE, "5"}}),
        {Dialogs::PopupAskLifes, "", askedSomeAlready},
        {Dialogs::PopupInviteFriends, "", askedSomeAlready},
        {Dialogs::PopupInviteFriends, "nobody", [] { Showroom::joinFriends(Showroom::MIREL_LEVEL); }},
        news("coins", R"({"type": "coins_500", "count": 1})"),
        news("vip", R"({"type": "booster_110", "count": 1})"),
        leaderboard("friends", CurrentNetwork::FBMOBILE),
        leaderboard("six a page", CurrentNetwork::OKMOBILE),
        leaderboard("alone"),
    };
}

} // namespace game
