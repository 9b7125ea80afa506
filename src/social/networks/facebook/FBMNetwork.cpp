#include "social/networks/facebook/FBMNetwork.h"

#include "core/config/Config.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "engine/time/Clock.h"
#include "social/OxaSocApi.h"
#include "social/networks/RequestSignature.h"
#include "social/networks/facebook/FBGraphRequestHelper.h"
#include "social/networks/facebook/OpenGraph.h"
#include "state/NetworkEvent.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* OWN_FIELDS = "first_name,last_name,picture,locale,email,birthday,gender";
constexpr const char* FRIEND_FIELDS = "id,first_name,last_name,picture.type(square),gender";
constexpr int FRIENDS_LIMIT = 300;
constexpr size_t MOST_IDS = 50;
constexpr double FEED_TIMEOUT = 4000;

/// Every other locale gets English.
constexpr std::pair<std::string_view, const char*> LANGUAGES[] = {
    {"ru_RU", "ru"}, {"be_BY", "ru"}, {"az_AZ", "ru"}, {"hy_AM", "ru"},
    {"uk_UA", "ru"}, {"de_DE", "de"}, {"fr_FR", "fr"}, {"fr_CA", "fr"},
};

NetworkIds firstOf(const NetworkIds& ids) {
    return {ids.begin(), ids.begin() + std::min(ids.size(), MOST_IDS)};
}

void logFailure(const char* step, const GraphEvent& event) {
    Log::add(concat(FBMNetwork::LOG_CH, step, " - failed: ", event.errorMessage));
}

void giveUpLoad(const char* step, const GraphEvent& event) {
    logFailure(step, event);
    EventManager::dispatch(NetworkEvent(NetworkEvent::API_ERROR));
}

Ref<SocApiUser> profileOf(const std::string& id, const Value& person) {
    const auto profile = make<SocApiUser>();
    profile->network_id = id;
    profile->first_name = person["first_name"].toText();
    profile->last_name = person["last_name"].toText();
    profile->sex = person["gender"] == "female" ? SocApiUser::FEMALE : SocApiUser::MALE;
    profile->photo = person["picture"]["data"]["url"].toText();
    return profile;
}

Ref<SocApiUser> ownProfileOf(const Value& person) {
    if (person.empty())
        return make<SocApiUser>();
    const Ref<SocApiUser> profile = profileOf(person["id"].toText(), person);
    if (person["picture"].isText())
        profile->photo = person["picture"].asText();
    profile->email = person["email"].toText();
    profile->bdate = person["birthday"].toText();
    return profile;
}

Profiles friendsIn(const Value& reply) {
    Profiles friends;
    for (const Value& person : reply["data"].items()) {
        SocApiUser& profile = *friends.emplace_back(profileOf(person["id"].toText(), person));
        if (const Value name = person["name"]; name.isText()) {
            const std::vector<std::string_view> words = split(name.asText(), ' ');
            profile.first_name = words[0];
            profile.last_name = words.size() > 1 ? words[1] : "";
        }
    }
    return friends;
}

Value friendsQuery() {
    return Value::object({{"fields", FRIEND_FIELDS}, {"limit", FRIENDS_LIMIT}});
}

} // namespace

std::string FBMNetwork::APP_ID() {
    return Config::getText("facebook_app_id");
}

std::string FBMNetwork::getLanguage() const {
    for (const auto& [locale, language] : LANGUAGES)
        if (locale == _locale)
            return language;
    return LangManager::EN;
}

bool FBMNetwork::getPermission(const std::string& name) const {
    const auto known = _permissions.find(name);
    return known != _permissions.end() && known->second;
}

// The load

void FBMNetwork::get(const std::string& path, const Value& params, std::function<void(const GraphEvent&)> onEnd) {
    make<FBGraphRequestHelper>(FBGraphRequestHelper::Handler(std::move(onEnd), this))->request(path, "GET", params);
}

void FBMNetwork::made() {
    const auto lookUp = [this] { get("/me/apprequests", {}, std::bind_front(&FBMNetwork::onAppRequests, this)); };
    after(0, lookUp, this);
}

void FBMNetwork::onAppRequests(const GraphEvent& event) {
    if (!event.isReply()) {
        logFailure("::getReferral", event);
    } else if (const std::string opener = _params["request_ids"].toText(); !opener.empty()) {
        for (const Value& request : event.content()["data"].items()) {
            if (request["id"].toText() == opener) {
                _referrer = request["from"]["id"].orElse(_referrer).toText();
                break;
            }
        }
    }
    OxaSocApi::dispatcher().dispatch(NetworkEvent(NetworkEvent::API_READY));
}

void FBMNetwork::getAppUserInfo(OnProfiles callback) {
    get("/me", Value::object({{"fields", OWN_FIELDS}}), [this, callback](const GraphEvent& event) {
        if (!event.isReply())
            return giveUpLoad("::getAppUserInfo", event);
        const Value person = event.content();
        _locale = person["locale"].toText();
        checkPermissions(ownProfileOf(person), callback);
    });
}

void FBMNetwork::checkPermissions(const Ref<SocApiUser>& profile, const OnProfiles& callback) {
    get("/me/permissions", {}, [this, profile, callback](const GraphEvent& event) {
        if (event.kind == GraphEvent::Kind::Timeout)
            return giveUpLoad("::checkPermissions", event);
        const Value reply = event.content();
        if (reply.isNone())
            Log::add(concat(LOG_CH, "::checkPermissions - empty"));
        for (const Value& entry : reply["data"].items())
            _permissions[entry["permission"].toText()] = entry["status"] == "granted";
        if (reply.has("data"))
            SharedManager::setSetting(SharedManager::KEY_COOKIES, PERMISSION_DATA, reply);
        callback({profile});
    });
}

void FBMNetwork::getAppFriends(OnProfiles callback) {
    get("/me/friends", friendsQuery(), [callback](const GraphEvent& event) {
        if (!event.isReply())
            logFailure("::getAppFriends", event);
        callback(friendsIn(event.object));
    });
}

void FBMNetwork::getAllFriends(OnProfiles callback) {
    get("/me/invitable_friends", friendsQuery(), [callback](const GraphEvent& event) {
        if (!event.isReply())
            return giveUpLoad("::getAllFriends", event);
        callback(friendsIn(event.object));
    });
}

void FBMNetwork::getProfiles(const NetworkIds& ids, OnProfiles callback) {
    if (ids.empty())
        return callback({});
    const Value query = Value::object({{"ids", join(firstOf(ids), ",")}, {"fields", FRIEND_FIELDS}});
    get("/", query, [callback](const GraphEvent& event) {
        if (!event.isReply())
            logFailure("::getProfiles", event);
        Profiles profiles;
        for (const auto& [id, person] : event.object.entries())
            profiles.push_back(profileOf(id, person));
        callback(profiles);
    });
}

// Requests and posts

NetworkIds FBMNetwork::sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks) {
    if (!NetworkChecker::getNetworkAvailable(true)) {
        Log::w(concat(LOG_CH, "::sendRequest - Abort Request No Network"));
        NetworkIds all = ids; // the callback may empty the caller's list
        callbacks.onFail(all, Reason::NETWORK_ERROR);
        return all;
    }
    NetworkIds offered = firstOf(ids);
    const auto onSent = [offered, callbacks](const Social::SentRequest& sent) {
        callbacks.onOk(sent.to.empty() ? offered : sent.to, sent.request);
    };
    const auto onNotSent = [offered, callbacks](const std::string& reason) {
        if (reason == Reason::CANCEL) {
            Log::add(LOG_CH, "The Request Dialog was canceled.");
            return callbacks.onCancel(offered);
        }
        Log::add(LOG_CH, "The Request Dialog has failed:", reason);
        callbacks.onFail(offered, reason);
    };
    services().social().request(message, LangManager::get("game_name"), offered).then(onSent, onNotSent);
    return offered;
}

void FBMNetwork::showInviteWindow(const std::string&) {
    if (NetworkChecker::getNetworkAvailable())
        sendRequest(LangManager::get("trythisapp"), {});
}

void FBMNetwork::sendNoticeOnWall(const std::string& title, const std::string& description,
                                  const WallPostImageType& image, OnText onDone, OnText onError) {
    if (!NetworkChecker::getNetworkAvailable(true)) {
        Log::add(concat(LOG_CH, "::sendNoticeOnWall - Abort Post No Network"));
        return onError({});
    }
    Value post = title.empty() ? Value::object() : Value::object({{"name", title}});
    post.set("caption", LangManager::get("game_name")).set("description", description);
    post.set("link", OxaSocApi::APP_URL());
    if (!image.name().empty())
        post.set("picture", serverSettings().POSTS_IMAGES_URL + image.name() + ".png");

    const auto onEnd = [onDone, onError](const GraphEvent& event) {
        if (!event.isReply()) {
            logFailure("::sendNoticeOnWall", event);
            return onError(Reason::IO_ERROR);
        }
        const Value reply = event.content();
        onDone(reply["post_id"].orElse(reply["id"]).toText());
    };
    make<FBGraphRequestHelper>(FBGraphRequestHelper::Handler(onEnd, nullptr))
        ->request("/me/feed", "POST", post, {}, FEED_TIMEOUT);
}

void FBMNetwork::sendAction(const OpenGraphPost& post) {
    OpenGraph::publish(post);
}

void FBMNetwork::sigIt(Value params) const {
    params.set("sig", RequestSignature::of(params, OxaSocApi::auth_key()));
}

void FBMNetwork::showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText, OnText) {
    Log::e(LOG_CH, "Error Method Unsupported");
}

} // namespace game
