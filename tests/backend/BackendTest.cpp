#include "engine/formats/Json.h"
#include "engine/formats/UrlEncoding.h"
#include "engine/formats/ZipWriter.h"
#include "engine/net/HttpRequest.h"
#include "kit/EngineTest.h"
#include "kit/Servers.h"
#include "tools/server/Signature.h"

#include <fstream>

namespace backend {
namespace {

namespace fs = std::filesystem;
using eng::parseJson;
using testing::ElementsAre;

constexpr int64_t DAY = 24 * 60 * 60;

Value saveAt(int mirelLevel, int coins = 50, int level = 1) {
    return Value::object({{"user", Value::object({{"level", level}, {"mirel_level", mirelLevel}, {"coins", coins}})},
                          {"levels", Value::list({Value::object({{"level_id", 1001}, {"score", mirelLevel}})})}});
}

std::string zipOf(const std::string& name, const std::string& content) {
    eng::ZipWriter zip;
    zip.add(name, content);
    return eng::textOf(zip.finish());
}

class Handlers : public testing::Test {
protected:
    Handlers() {
        for (const char* file :
             {"art/A.zip", "art_SD/A.zip", "config/config.zip", "version_AND_HD.xml", "../secret.zip"})
            put(file, file);
    }

    void put(const std::string& file, std::string_view bytes) const {
        fs::create_directories((data / file).parent_path());
        std::ofstream(data / file) << bytes;
    }

    Reply get(const std::string& address) {
        return backend.answer({"GET", address.substr(address.find('/', address.starts_with('/') ? 0 : 7))});
    }
    Value post(const std::string& path, const Value& form) {
        return parseJson(backend.answer({"POST", path, eng::encodeForm(form)}).body);
    }

    Request signedCommand(const std::string& user, const std::string& act, Value params, const char* key = "417") {
        params.set("act", act).set("user_id", user).set("utc_timestamp", ++sent);
        params.set("sig", signatureOf(params, key));
        return {"POST", "/game", "data=" + eng::encodeComponent(toBase64(eng::writeJson(params)))};
    }
    Value send(const Request& request) { return parseJson(fromBase64(backend.answer(request).body).value()); }
    Value command(const std::string& user, const std::string& act, std::string_view params = "{}") {
        return send(signedCommand(user, act, parseJson(params)));
    }
    Value bring(const std::string& user, const std::string& act, const Value& save) {
        return send(signedCommand(user, act, Value::object({{"__mobile_save_pack", save}})));
    }

    const kit::TemporaryFolder folder;
    const fs::path data = folder.path() + "/data", kept = folder.path() + "/kept";
    int64_t now = 20'000 * DAY + 100;
    int64_t zone = 0; ///< seconds ahead of UTC
    int sent = 0;
    Backend backend{{"http://here:1", data, parseJson(R"({"VERSION": 4, "auth_key": "417"})"), [this] { return now; },
                     [this](int64_t) { return zone; }},
                    kept};
};

TEST(Signature, IsTheOneWorkedOutByHand) {
    const Value envelope =
        parseJson(R"({"t": 1797786488.123, "a": null, "\uFF21": 2, "\uD83D\uDE00": 1, "B": true, "tiny": 1e-7,
        "a1": [1, "x", 2.5], "pack": {"x": 1}, "sig": "old", "kelto_id": "k", "install_date": 5})");
    EXPECT_EQ(signatureOf(envelope, "417"), "457cdb6d2eb5f570f136986af0b2aecf");
}

TEST_F(Handlers, TheConfigurationLeadsToTheAssets) {
    put("config/localization.zip", zipOf("localization/de.xml", "<text/>"));
    const Value config = parseJson(get("/mob_assets/assets_4/config.json?v=1&b=1.3.1").body);
    const auto at = [&](const char* key) { return config[key].toText(); };
    EXPECT_EQ(config["VERSION"], 4);
    EXPECT_EQ(get(at("internet_static")).status, 200);
    EXPECT_EQ(get(at("update") + "/version_AND_HD.xml?rev=1").body, "version_AND_HD.xml");
    EXPECT_EQ(get(at("update") + "/art/AND_HD/A.zip?123").body, "art/A.zip");
    EXPECT_EQ(get(at("update") + "/art/AND_SD/A.zip").body, "art_SD/A.zip");
    EXPECT_EQ(get(at("update") + "/config/config.zip").body, "config/config.zip");
    EXPECT_EQ(get(at("URL_PREFIX") + "//" + at("STATIC_SERVER") + "/" + at("LANG_FOLDER") + "de.xml?4").body,
              "<text/>");
}

TEST_F(Handlers, WhatIsRefusedChangesNothing) {
    const std::string assets = "/mob_assets/assets_4/";
    const auto withSave = [](Value save) { return Value::object({{"__mobile_save_pack", save}}); };
    const std::pair<Request, int> cases[] = {
        {{"GET", "/"}, 404},
        {{"GET", assets + "../secret.zip"}, 404},
        {{"GET", assets + "config/..%2F..%2Fsecret.zip"}, 404},
        {{"GET", assets + "art/AND_HD/A.zip%00.zip"}, 404},
        {{"GET", assets + "art/AND_HD/B.zip"}, 404},
        {{"GET", assets + "config/" + std::string(100'000, 'a')}, 404},
        {{"GET", assets + "%zz"}, 400},
        {{"GET", "/mobile?method=get_timestamp"}, 405},
        {{"POST", "/mobile", "method=reset&kelto_id=k"}, 400},
        {{"POST", "/mobile", R"(method=update&save={"user":{}})"}, 400},
        {{"POST", "/mobile", R"(method=update&kelto_id=k&save={"user":)"}, 400},
        {{"POST", "/mobile", "method=update&kelto_id=k&save={}"}, 400},
        {{"POST", "/game", "data={}"}, 400},
        {signedCommand("1", "save", withSave(saveAt(1005)), "418"), 403},
        {signedCommand("1", "open_all", withSave(saveAt(1005))), 400},
        {signedCommand("1", "level_top", withSave(saveAt(1005))), 400},
        {signedCommand("1", "save", withSave("text")), 400},
        {signedCommand("1", "save", Value::object()), 400},
        {{"POST", "/verify", "method=purchase&receipt=r"}, 400},
        {{"GET", "/token?kelto_id=k"}, 400},
        {{"POST", "/log", "no zip"}, 400},
        {{"POST", "/report", "tag=%ff"}, 400},
    };
    for (const auto& [request, status] : cases)
        EXPECT_EQ(backend.answer(request).status, status) << request.target.substr(0, 80) << " " << request.body;
    EXPECT_FALSE(fs::exists(kept));
}

TEST_F(Handlers, TheSaveBackendAnswersOnlyWithASaveThatHasComeFurther) {
    const auto update = [&](const Value& save, const char* id = "kelto_id") {
        return post("/mobile", Value::object({{"method", "update"}, {id, "../x"}, {"save", eng::writeJson(save)}}));
    };
    EXPECT_EQ(update(saveAt(1005)), Value::object({{"timestamp", now}}));
    EXPECT_FALSE(update(saveAt(1005, 20)).has("save")) << "coins were spent";
    EXPECT_EQ(update(saveAt(1001))["save"], saveAt(1005, 20));
    EXPECT_FALSE(update(saveAt(1001), "gs_uid").has("save")) << "another owner";
    EXPECT_FALSE(update(saveAt(1001, 50, 2)).has("save")) << "ahead on the other map";

    backend.settings.gifts = {30, 5};
    EXPECT_EQ(update(saveAt(1005))["modify_info"]["coins"], 35);
    const Value rewards = update(saveAt(1005).set("mail_receipt", 1))["save"]["mail_rewards"];
    EXPECT_EQ(rewards, Value::list({Value::object({{"type", "coins"}, {"count", 5}, {"receipt", 2}})}));
}

TEST_F(Handlers, AnAccountsSaveIsToldOnlyToADeviceThatLogsInBehindIt) {
    for (const bool isFirst : {true, false}) {
        const Value login = bring("1", "auth", saveAt(1003));
        EXPECT_EQ(login["isFirstSync"], isFirst);
        EXPECT_EQ(login["user"], Value::object({{"user_id", "1"}})) << "nothing but who he is";
    }
    bring("1", "save", saveAt(1009, 70));
    EXPECT_FALSE(bring("1", "save", saveAt(1002)).has("user"));

    const Value again = bring("1", "auth", saveAt(1001));
    EXPECT_EQ(again["isFirstSync"], false);
    EXPECT_EQ(again["user"], saveAt(1009, 70)["user"].set("user_id", "1"));
}

TEST_F(Handlers, ASaveReplacesOnlyTheOneThatItHasGrownFrom) {
    const struct {
        const char *kept, *sent;
        bool replaces;
    } cases[] = {
        {R"({"revision": {"a": 3}})", R"({"revision": {"a": 4}})", true},
        {R"({"revision": {"a": 3}})", R"({"revision": {"a": 3, "b": 1}})", true},
        {R"({"revision": {"a": 3, "b": 1}})", R"({"revision": {"a": 4}})", false},
        {R"({"revision": {"a": 3}})", R"({"revision": {"a": 2}})", false},
        {R"({"revision": {"a": 3}})", R"({"revision": {"a": 3}})", true},
        {R"({"revision": {"a": 3}})", "{}", true},
        {"{}", R"({"revision": {"a": 1}})", true},
        {"{}", R"({"revision": {"a": 1}, "borrowed": true})", false},
    };
    int user = 0;
    for (const auto& [kept, sent, replaces] : cases) {
        SCOPED_TRACE(std::string(kept) + " " + sent);
        const std::string id = std::to_string(++user);
        const auto save = [](const char* fields, int coins) {
            Value whole = saveAt(1005, coins);
            for (const auto& [field, value] : parseJson(fields).entries())
                whole.set(field, value);
            return whole;
        };
        bring(id, "auth", save(kept, 70));
        const Value reply = bring(id, "auth", save(sent, 20));
        EXPECT_EQ(reply["user"]["coins"], replaces ? Value() : Value(70));
        EXPECT_EQ(bring(id, "auth", saveAt(1001))["user"]["coins"], replaces ? 20 : 70);
    }
}

TEST_F(Handlers, TheFirstPurchaseIsOnlyForWhoHasNeverPaid) {
    backend.settings.firstPurchasePack = Value::object({{"item_id", 7}});
    EXPECT_EQ(bring("1", "auth", saveAt(1005))["bonus_coins_pack"]["item_id"], 7);
    const Value paid = saveAt(1006);
    paid["user"].set("is_paid", 2);
    EXPECT_FALSE(bring("1", "auth", paid).has("bonus_coins_pack"));
    EXPECT_FALSE(bring("1", "auth", saveAt(1001)).has("bonus_coins_pack")) << "a new device of that player";
}

TEST_F(Handlers, TheFirstPurchaseComesOnlyOnItsDays) {
    backend.settings.firstPurchasePack = Value::object({{"item_id", 7}});
    backend.settings.firstPurchaseDays = {3, 9};
    const Value save = saveAt(1005);
    save["user"].set("register_time_sec", now);
    std::vector<int> days;
    for (int day = 0; day < 12; ++day, now += DAY)
        if (bring("1", "auth", save).has("bonus_coins_pack"))
            days.push_back(day);
    EXPECT_THAT(days, ElementsAre(3, 9));
}

TEST_F(Handlers, TheDailyBonusIsGivenOnceADayAlsoWhenItsAnswerWasLost) {
    const Request accept = signedCommand("1", "accept_daily_bonus", Value::object());
    const Value prize = send(accept)["daily_bonus"];
    EXPECT_EQ(prize["count"], prize["list"]["1"]["count"]);
    EXPECT_EQ(prize["time_unlock_bonus"], DAY - 100);
    EXPECT_EQ(send(accept)["daily_bonus"], prize);
    EXPECT_FALSE(command("1", "accept_daily_bonus").has("daily_bonus"));

    std::vector<int> days;
    for (const int later : {1, 1, 1, 1, 1, 1, 2}) {
        now += later * DAY;
        EXPECT_EQ(command("1", "auth")["daily_bonus"]["time_unlock_bonus"], 0);
        days.push_back(command("1", "accept_daily_bonus")["daily_bonus"]["active"].toInt());
    }
    EXPECT_THAT(days, ElementsAre(2, 3, 4, 5, 1, 2, 1));
}

TEST_F(Handlers, ADayIsThatOfThePlayer) {
    constexpr int HOUR = 3600;
    for (const int hoursAhead : {-5, 1}) {
        const std::string user = std::to_string(hoursAhead);
        zone = hoursAhead * HOUR;
        std::vector<int> days;
        for (int evening = 0; evening < 5; ++evening) {
            now = (20'000 + evening) * DAY + (evening % 2 == 0 ? 23 : 18) * HOUR - zone;
            command(user, "auth");
            const Value bonus = command(user, "accept_daily_bonus")["daily_bonus"];
            days.push_back(bonus["active"].toInt());
            EXPECT_EQ(bonus["time_unlock_bonus"], (evening % 2 == 0 ? 1 : 6) * HOUR);
        }
        EXPECT_THAT(days, ElementsAre(1, 2, 3, 4, 5)) << hoursAhead;
    }
}

TEST(Zone, FollowsAPlayerWhoTravelsWhileTheGameIsOpen) {
    for (const auto& [zone, hoursAhead] : {std::pair("EST5", -5), std::pair("CET-1", 1)}) {
        setenv("TZ", zone, 1);
        EXPECT_EQ(zoneOfThisMachine(0), hoursAhead * 3600);
    }
    unsetenv("TZ");
}

TEST_F(Handlers, AClockThatWasAheadOnceBlocksNothing) {
    command("2", "request_friends", R"({"uids": "1", "request_id": 6, "value": 1})");
    now += 400 * DAY;
    EXPECT_EQ(command("1", "auth")["mail_in"], Value::list());
    command("1", "accept_daily_bonus");
    command("1", "addLock", R"({"to_id": "2", "request_id": 5})");
    now -= 400 * DAY;
    const Value login = command("1", "auth");
    EXPECT_EQ(login["mail_in"].size(), 1u);
    EXPECT_EQ(login["daily_bonus"]["time_unlock_bonus"], 0);
    EXPECT_EQ(login["friends_lock"], Value::list());
    EXPECT_EQ(command("1", "accept_daily_bonus")["daily_bonus"]["active"], 1);
}

TEST_F(Handlers, FriendsSeeEachOtherAndSendALifeOnce) {
    bring("1", "auth", saveAt(1003));
    bring("2", "auth", saveAt(1007));
    EXPECT_EQ(command("1", "level_top", R"({"level": 1001, "friends_list": "2,3"})")["new_game"]["top"],
              parseJson(R"([{"user_id": "2", "score": 1007}, {"user_id": "1", "score": 1003}])"));
    command("2", "request_friends", R"({"uids": "1,3", "request_id": 6, "value": 1})");
    EXPECT_EQ(command("2", "addLock", R"({"to_id": "1,3", "request_id": 6})")["friends_lock"].size(), 2u);

    const Value login = command("1", "auth", R"({"friends_list": "2,3"})");
    ASSERT_EQ(login["friends_level"].size(), 1u);
    EXPECT_EQ(login["friends_level"][0]["mirel_level"], 1007);
    EXPECT_EQ(login["mail_in"][0]["user_id"], "2");
    const char* letter = R"({"friend_id": "2", "request_id": "6"})";
    const Value accepted = command("1", "accept", letter);
    EXPECT_EQ(accepted["mail_rewards"], parseJson(R"([{"type": "life", "count": 1, "receipt": 1}])"));
    EXPECT_EQ(accepted["mail_in"], Value::list());
    EXPECT_EQ(command("1", "auth")["mail_rewards"], accepted["mail_rewards"]) << "it may not have arrived";
    bring("1", "save", saveAt(1003).set("mail_receipt", 1));
    EXPECT_FALSE(command("1", "accept", letter).has("mail_rewards"));

    now += 7 * DAY;
    EXPECT_EQ(command("2", "auth")["friends_lock"], Value::list());
    EXPECT_EQ(command("3", "auth")["mail_in"], Value::list());
}

TEST_F(Handlers, APurchaseIsVerifiedAnyNumberOfTimesAndFinishedForGood) {
    const auto ask = [&](const char* method, const std::string& product, const std::string& signature = {}) {
        const std::string receipt = R"({"order": "o1", "product": ")" + product + "\"}";
        const Value reply = post(
            "/verify", Value::object({{"method", method},
                                      {"receipt", receipt},
                                      {"signature", signature.empty() ? practiceSignatureOf(receipt) : signature}}));
        return reply["status"].toText() + " " + reply["finished"].toText();
    };
    EXPECT_EQ(ask("purchase", "coins", "forged"), "invalid ");
    EXPECT_EQ(ask("check_buy", "coins"), "invalid ");
    EXPECT_EQ(ask("purchase", "coins"), "ok false");
    EXPECT_EQ(ask("purchase", "coins"), "ok false");
    EXPECT_EQ(ask("purchase", "more coins"), "invalid ");
    EXPECT_EQ(ask("check_buy", "coins"), "ok true");
    EXPECT_EQ(ask("purchase", "coins"), "ok true");
}

TEST_F(Handlers, OnlyTheNewestUploadsStay) {
    std::string archive, place;
    for (size_t count = 0; count < Shelf::MOST_UPLOADS + 3; ++count) {
        archive = zipOf("log.txt", std::to_string(count));
        place = backend.answer({"POST", "/log", archive}).body;
    }
    EXPECT_EQ(readFile(place), archive);
    EXPECT_EQ(backend.shelf.uploads("logs").size(), Shelf::MOST_UPLOADS);
}

using ScriptedFaults = kit::EngineTest;

TEST_F(ScriptedFaults, StrikeWhereTheyAimBeforeOrAfterTheWork) {
    kit::Servers servers;
    const auto update = [&](const std::string& device) {
        const auto request = eng::make<eng::HttpRequest>(servers.addressOf(Service::SaveBackend));
        request->method = "POST";
        request->form =
            Value::object({{"method", "update"}, {"kelto_id", device}, {"save", eng::writeJson(saveAt(1002))}});
        std::string end;
        request->on(eng::HttpEvent::COMPLETE, nullptr, [&](eng::HttpEvent& event) { end = event.text().substr(0, 1); });
        request->on(eng::HttpEvent::IO_ERROR, nullptr, [&](eng::HttpEvent& event) { end = std::to_string(event.id); });
        request->send();
        eng::step(request->idleTimeoutMs + 1);
        return end + (servers.saveOf("kelto_id=" + device).isObject() ? " kept" : "");
    };
    servers.fail(Service::SaveBackend, kit::Fault::Down, {.name = "get_country"});
    std::vector<std::string> ends;
    for (const kit::Fault fault : kit::ALL_FAULTS) {
        servers.fail(Service::SaveBackend, fault, {.times = 1, .skip = 1, .name = "update"});
        EXPECT_EQ(update("before"), "{ kept");
        ends.push_back(update(testing::PrintToString(fault)));
    }
    EXPECT_THAT(ends, ElementsAre("2", "1", "4", "<", "5 kept", "1 kept"));
}

} // namespace
} // namespace backend
