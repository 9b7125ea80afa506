#include "showroom/Company.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/net/NetworkChecker.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/net/HttpEvent.h"
#include "engine/time/Run.h"
#include "player/User.h"
#include "social/friends/FriendsManager.h"
#include "social/mail/UserMail.h"
#include "state/CurrentNetwork.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"
#include "ui/controls/ConnectButton.h"

namespace game::Showroom {

namespace {

constexpr char PROBE[] = "http://showroom.test/ping";
constexpr char PICTURES[] = "http://showroom.test/";
constexpr char BACKEND[] = "http://showroom.test/mobile";

Ref<SocApiUser> profileOf(const Friend& person) {
    const auto profile = make<SocApiUser>();
    profile->network_id = profile->first_name = person.name;
    profile->vip = person.vip;
    return profile;
}

} // namespace

void setOnline(bool online) {
    // The sales are asked for as soon as the internet is there.
    if (serverSettings().MOBILE_BACKEND.empty()) {
        serverSettings().MOBILE_BACKEND = BACKEND;
        http().route(BACKEND, HttpReply{.body = toBytes("{}")});
    }
    http().route(PROBE, HttpReply{.error = online ? 0 : HttpError::NO_CONNECTION});
    NetworkChecker::setPingURL(PROBE);
    NetworkChecker::checkNetwork();
    stepUntil([online] { return NetworkChecker::getNetworkAvailable() == online; }, NetworkChecker::PING_INTERVAL);
}

void joinFriends(int level, const std::vector<Friend>& friends) {
    setOnline();
    CurrentNetwork::setNetwork(CurrentNetwork::FBMOBILE);
    SharedManager::setSetting(SharedManager::KEY_COOKIES, ConnectButton::FR_CN_FB_NAME, false);
    player().setSocApiUser(profileOf({ME}));

    Value top = Value::list();
    for (const Friend& person : friends) {
        if (person.name != ME)
            FriendsManager::instance().addAppFriend(profileOf(person));
        if (person.score > 0)
            top.push(Value::object({{"user_id", person.name}, {"score", person.score}}));
    }
    FriendsManager::instance().setTopScoresByLevel(level, top);
}

void joinFriends(int level) {
    joinFriends(
        level,
        {{"Anna", 148, true}, {"Maximilian", 131}, {ME, 120}, {"Лев", 96}, {"Mia", 82}, {"Noor"}, {"Otto"}, {"Pia"}});
}

void joinPracticeFriends() {
    joinFriends(0, {});
    for (const Value& person : parseJson(asText(*files().read("practice/people.json", Root::Install))).items()) {
        const Ref<SocApiUser> profile = profileOf({person["first_name"].toText(), 0, person["vip"].truthy()});
        const std::string file = "practice/" + person["picture"].toText() + ".png";
        profile->last_name = person["last_name"].toText();
        profile->photo = PICTURES + file;
        servePicture(profile->photo, file);
        if (person["me"].truthy())
            player().setSocApiUser(profile);
        else
            FriendsManager::instance().addFriend(profile, person.has("mirel_level"));
    }
}

void changeNetwork(const std::string& network) {
    if (CurrentNetwork::isLocal(network)) {
        FriendsManager::instance().reset();
        UserMail::clear();
    }
    CurrentNetwork::setNetwork(network);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
}

void receive(const std::vector<Letter>& letters) {
    Value records = Value::list();
    for (const Letter& letter : letters)
        records.push(Value::object({{"user_id", letter.sender},
                                    {"request_id", letter.kind},
                                    {"value", letter.value},
                                    {"exp_time", ServerClock::getUnixTime() + letter.seconds}}));
    UserMail::setInMail(records);
}

void servePicture(const std::string& address, const std::string& file) {
    http().route(address, HttpReply{.body = files().read(file, Root::Install).value()});
}

} // namespace game::Showroom
