#include "core/config/Config.h"
#include "core/log/DiagnosticsHost.h"
#include "core/log/Email.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/text/LangManager.h"
#include "engine/formats/Xml.h"
#include "engine/formats/Zip.h"
#include "engine/net/Http.h"
#include "engine/services/Alerts.h"
#include "engine/services/Services.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::AllOf, testing::ElementsAre, testing::EndsWith, testing::HasSubstr, testing::IsEmpty,
    testing::StartsWith;

constexpr const char* ENDPOINT = "https://logs.test/upload";

struct Spinner : DiagnosticsHost {
    void addSpinner(double, double, const std::string&) override { shown = true; }
    void removeSpinner() override { shown = false; }
    bool shown = false;
};

class LogUpload : public kit::EngineTest {
protected:
    LogUpload() {
        DiagnosticsHost::install(std::make_unique<Spinner>());
        Config::setSetting("log", ENDPOINT);
        Config::setSetting("support_maillist_android_int", "help@potions.test");
        http().route(NetworkChecker::DEFAULT_PING_URL, HttpReply{});
    }

    /// The last reply repeats.
    void answer(std::vector<HttpReply> replies) {
        http().route(ENDPOINT, [this, replies](const HttpCall& call) {
            uploads.push_back(call);
            return replies[std::min(uploads.size(), replies.size()) - 1];
        });
    }
    void send() {
        Log::sendReport([this] { ++ended; });
    }
    static bool spinning() { return static_cast<Spinner&>(DiagnosticsHost::instance()).shown; }
    static std::vector<std::string> mails() {
        std::vector<std::string> links;
        for (const ServiceCall& call : services().log())
            links.push_back(call.arguments[0].toText());
        return links;
    }

    std::vector<HttpCall> uploads;
    int ended = 0;
};

TEST_F(LogUpload, TheFourthAttemptStillOpensOneMail) {
    const HttpReply refusal{.status = 500};
    answer({refusal, refusal, refusal, {.afterMs = 100, .body = toBytes("http://r/1")}});
    Log::add("the latest line");
    send();
    step(500);
    send(); // starts nothing
    step(500 - 1);
    EXPECT_TRUE(spinning());
    EXPECT_THAT(uploads, IsEmpty());
    step(5000);

    ASSERT_EQ(uploads.size(), 4u);
    EXPECT_EQ(uploads[3].headers["Content-type"], "application/octet-stream");
    EXPECT_THAT(*Zip(toBytes(uploads[3].body)).text("log.txt"),
                AllOf(StartsWith("SocUID:"),
                      HasSubstr("Length: 0\n--------------- END OLD LOG -----------------\n\n\n\n\n-------------- "
                                "START NEW LOG ----------------\n"),
                      HasSubstr("the latest line"), EndsWith("\n--------------- END NEW LOG -----------------\n")));
    EXPECT_THAT(mails(), ElementsAre("mailto:help@potions.test?subject=%7Bsupport_email_title%7D&body=%0A%20%0A%20%0A%"
                                     "20%0Alog%3A%20http%3A%2F%2Fr%2F1%0A"));
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(spinning());
}

TEST_F(LogUpload, WithoutAGeneralAddressTheMailGoesToThatOfTheLanguage) {
    Config::setSetting("support_mail_by_language", Value::object({{LangManager::currentLanguageName(), "own@test"}}));
    EXPECT_EQ(Email::reportURL(), "help@potions.test");
    Config::setSetting("support_maillist_android_int", "");
    EXPECT_EQ(Email::reportURL(), "own@test");
    Config::setSetting("support_mail_by_language", nullptr);
    EXPECT_EQ(Email::reportURL(), "");
}

TEST_F(LogUpload, WithoutAnyAddressThePlayerIsToldWhereTheLogLies) {
    LangManager::addLangXML(parseXml("<text><support_log_text>Show this file: {0}</support_log_text></text>"), "en");
    Config::setSetting("support_maillist_android_int", "");
    answer({{.body = toBytes("/home/anna/logs/1.zip")}});
    send();
    step(5000);
    ASSERT_TRUE(alerts().shown());
    EXPECT_THAT(alerts().shown()->text, AllOf(StartsWith("Show this file: "), EndsWith("1.zip")));
    EXPECT_THAT(mails(), IsEmpty());
}

TEST_F(LogUpload, EveryOtherEndRemovesTheSpinnerWithoutAMail) {
    const std::pair<HttpReply, size_t> cases[] = {{{.status = 500}, 4},
                                                  {{.status = 204}, 4},
                                                  {{.error = 2}, 4},
                                                  {{.afterMs = 20'001, .body = toBytes("late")}, 1},
                                                  {{}, 1}};
    for (const auto& [reply, attempts] : cases) {
        uploads.clear();
        ended = 0;
        answer({reply});
        send();
        step(60'000);
        EXPECT_EQ(uploads.size(), attempts);
        EXPECT_EQ(ended, 1);
        EXPECT_FALSE(spinning());
    }
    EXPECT_THAT(mails(), IsEmpty());
}

TEST_F(LogUpload, NothingIsSentWithoutAnAddressOrOffline) {
    answer({{}});
    Config::setSetting("log", nullptr);
    send();
    step(2000);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(spinning());

    Config::setSetting("log", ENDPOINT);
    NetworkChecker::setPingURL("");
    send();
    step(2000);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(spinning());
    EXPECT_THAT(uploads, IsEmpty());
}

} // namespace
} // namespace game
