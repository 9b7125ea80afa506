#include "app/practice/PracticeSocial.h"

#include "core/config/IpManager.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "state/SharedManager.h"
#include "widgets/dialog/MessageCard.h"

namespace game {
namespace {

constexpr const char* STORE = "practice_social";
constexpr const char* PERMISSIONS = "permissions"; ///< of the login; absent without one
constexpr double ANSWER_MS = 60;

Value grantedPermissions() {
    return SharedManager::getSetting(STORE, PERMISSIONS);
}

template <class T>
Promise<T> refusal(const char* message) {
    const Deferred<T> result;
    result.reject(writeJson(Value::object({{"code", 1}, {"message", message}})));
    return result.promise();
}

template <class T>
Promise<T> answer(T value) {
    if (!grantedPermissions().isList())
        return refusal<T>("Not logged in");
    if (!NetworkChecker::getNetworkAvailable())
        return refusal<T>("No connection");
    const Deferred<T> result;
    after(ANSWER_MS, [result, value = std::move(value)] { result.resolve(value); });
    return result.promise();
}

Value recordOf(const Value& person) {
    const std::string picture = concat(IpManager::serverURL(), "practice/", person["picture"].toText(), ".png");
    Value record = Value::object({{"picture", Value::object({{"data", Value::object({{"url", picture}})}})}});
    for (const char* field : {"id", "first_name", "last_name", "gender"})
        record.set(field, person[field]);
    return record;
}

} // namespace

PracticeSocial::PracticeSocial() {
    const std::optional<Bytes> file = files().read("practice/people.json", Root::Install);
    if (!file)
        throw Error("practice/people.json is missing; ./play builds it");
    _people = parseJson(asText(*file));
}

Promise<Social::Session> PracticeSocial::login(const std::vector<std::string>& permissions) {
    const Deferred<Session> session;
    const auto onAnswer = [session, permissions](bool yes) {
        if (!yes)
            return session.reject(Reason::CANCEL);
        SharedManager::setSetting(STORE, PERMISSIONS, Value::listOf(permissions));
        session.resolve({"practice"});
    };
    if (grantedPermissions().isList())
        onAnswer(true);
    else
        MessageCard::show({.title = LangManager::get("practice_login_title"),
                           .headline = LangManager::get("connect_fb_1"),
                           .text = LangManager::get("practice_login_text"),
                           .yes = LangManager::get("practice_yes_btn"),
                           .no = LangManager::get("practice_no_btn")},
                          onAnswer);
    return session.promise();
}

Promise<> PracticeSocial::logout() {
    SharedManager::setSetting(STORE, PERMISSIONS, {});
    const Deferred<> done;
    done.resolve();
    return done.promise();
}

Promise<Social::GraphReply> PracticeSocial::graph(const std::string& path, const std::string& method,
                                                  const Value& params, const std::string&) {
    const Value reply = method == "POST" ? Value::object({{"id", newId()}}) : read(path, params);
    return reply.isObject() ? answer(GraphReply{reply, writeJson(reply)}) : refusal<GraphReply>("Unknown path");
}

Value PracticeSocial::read(const std::string& path, const Value& params) const {
    const std::string asked = "," + params["ids"].toText() + ",";
    Value playing = Value::list(), others = Value::list(), byId = Value::object(), granted = Value::list();
    Value me;
    for (const Value& person : _people.items()) {
        Value record = recordOf(person);
        if (person["me"].truthy())
            me = record.set("locale", LangManager::getLanguageForFB());
        else
            (person.has("mirel_level") ? playing : others).push(record);
        if (containsText(asked, "," + person["id"].toText() + ","))
            byId.set(person["id"].toText(), record);
    }
    for (const Value& permission : grantedPermissions().items())
        granted.push(Value::object({{"permission", permission}, {"status", "granted"}}));

    const auto page = [](const Value& list) { return Value::object({{"data", list}}); };
    return Value::object({{"/", byId},
                          {"/me", me},
                          {"/me/apprequests", page(Value::list())},
                          {"/me/permissions", page(granted)},
                          {"/me/friends", page(playing)},
                          {"/me/invitable_friends", page(others)}})[path];
}

Promise<Social::SentRequest> PracticeSocial::request(const std::string&, const std::string&,
                                                     const std::vector<std::string>& ids) {
    return answer(SentRequest{ids, newId()});
}

Promise<Social::Post> PracticeSocial::share(const std::string&, const std::string&, const std::string&,
                                            const std::string&, const std::string&) {
    return answer(Post{newId()});
}

std::string PracticeSocial::newId() {
    return concat("practice", ++_sent);
}

} // namespace game
