#include "app/boot/PrePreloaderMobile.h"
#include "app/boot/Preloader.h"
#include "app/boot/Resources.h"
#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "core/log/Diagnostics.h"
#include "core/log/Log.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/services/Alerts.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"

namespace game {
namespace {

using namespace testing;
using eng::Ref;
using eng::Value;

constexpr const char* HOST = "http://assets.test/";
constexpr const char* STORED = R"({"VERSION": 4, "soc": {}, "from": "storage"})";
constexpr const char* SERVED = R"({"VERSION": 4, "soc": {}, "from": "server", "URL_PREFIX": "https:"})";

struct FakeMain : IMain {
    void made() override {
        on(Preloader::GAME_ALLOW_INIT, this, [this] { ++inits; });
    }
    std::string getBuildVersion() const override { return "4"; }
    void onHidePreloader() override { ++handOvers; }

    int inits = 0;
    int handOvers = 0;
};

struct FakeView : IPreloaderView {
    void init() override {}
    void setPercent(double percent) override { shown.push_back(percent); }
    void setText(const std::string&) override {}

    std::vector<double> shown;
};

class Loader : public kit::EngineTest {
protected:
    void begin() {
        main = make<FakeMain>();
        view = make<FakeView>();
        Resources::add(Preloader::MAIN_CLASS, [this] { return main; });
        Resources::add(Preloader::VIEW_CLASS, [this] { return view; });
        IpManager::setConfigURL(HOST);
        make<Preloader>();
        step(100);
    }

    void nextRun() {
        main = nullptr;
        view = nullptr;
        restart();
    }

    static Preloader& loader() { return *Preloader::getInterface(); }
    static std::string source() { return game::Config::getSetting("from").toText(); }

    Ref<FakeMain> main;
    Ref<FakeView> view;
};

TEST_F(Loader, StoresAndAppliesTheServersConfigurationAndKeepsItsKeyOutOfTheLog) {
    const std::string document = R"({"soc": {}, "from": "server", "URL_PREFIX": "https:", "auth_key": "s3cr3t"})";
    installDiagnostics();
    kit::serve(HOST, document);
    setWallClock((10 * 60 + 31) * 60'000);
    begin();
    EXPECT_EQ(http().log()[0].url, concat(HOST, "config.json?v=11&b=1.3.1"));
    EXPECT_EQ(main->inits, 1);
    EXPECT_EQ(files().readText("config.json"), document);
    EXPECT_EQ(Resources::configDataObject()["from"], "server");
    EXPECT_EQ(IpManager::URL_PREFIX(), "https:");
    EXPECT_THAT(Log::getLoggerData().log, AllOf(HasSubstr("::parseConfig"), Not(HasSubstr("s3cr3t"))));
}

TEST_F(Loader, NoBadReplyReplacesTheStoredConfiguration) {
    kit::putFile("config.json", STORED);
    for (const char* reply : {"<html>", "null", "[]", R"({"VERSION": 4})", R"({"VERSION": 3, "soc": {}})"}) {
        SCOPED_TRACE(reply);
        kit::serve(HOST, reply);
        begin();
        EXPECT_EQ(main->inits, 1);
        EXPECT_EQ(source(), "storage");
        EXPECT_EQ(files().readText("config.json"), STORED);
        EXPECT_FALSE(alerts().shown());
        nextRun();
    }
}

TEST_F(Loader, WithoutAUsableCopyItSaysSoAndTriesEveryOneAndAHalfSeconds) {
    for (const char* copy : {"", R"({"VERSION": 4, "so)", R"({"VERSION": 3, "soc": {}})"}) {
        SCOPED_TRACE(copy);
        files().remove("config.json.bak");
        *copy ? kit::putFile("config.json", copy) : void(files().remove("config.json"));
        begin();
        step(6500);
        EXPECT_EQ(http().log().size(), 5u);
        EXPECT_EQ(main->inits, 0);
        EXPECT_EQ(alerts().shown().value_or(Alert()).title, "No internet connection for load updates");
        alerts().press();
        EXPECT_FALSE(alerts().shown()) << "they do not pile up";
        step(1600);
        EXPECT_TRUE(alerts().shown());

        kit::serve(HOST, SERVED);
        step(1600);
        EXPECT_FALSE(alerts().shown()) << "it is no longer true";
        EXPECT_EQ(main->inits, 1);
        EXPECT_EQ(source(), "server");
        nextRun();
    }
}

TEST_F(Loader, AStoredConfigurationThatWentBadGivesWayToItsCopy) {
    kit::serve(HOST, SERVED);
    begin();
    nextRun();
    const std::string served = SERVED;
    for (const std::string& bad : {std::string(), served.substr(0, 20), std::string(served.size(), '\0'),
                                   std::string(R"({"VERSION": 3, "soc": {}})")}) {
        SCOPED_TRACE(bad);
        kit::putFile("config.json", bad);
        begin();
        EXPECT_EQ(main->inits, 1);
        EXPECT_EQ(source(), "server");
        nextRun();
    }
}

TEST_F(Loader, SendsNothingWithoutANetwork) {
    kit::putFile("config.json", STORED);
    services().setFact("reachable", false);
    begin();
    EXPECT_THAT(http().log(), IsEmpty());
    EXPECT_EQ(main->inits, 1);
}

TEST_F(Loader, AppliesAConfigurationThatItCannotStore) {
    kit::serve(HOST, SERVED);
    files().setFreeBytes(0);
    begin();
    EXPECT_EQ(source(), "server");
}

TEST_F(Loader, ComparesVersionsAsNumbersOrAsTexts) {
    const std::pair<Value, bool> CASES[] = {{4, false},  {"4", false}, {5, false},  {10, false},
                                            {{}, false}, {3, true},    {"10", true}};
    for (const auto& [version, tooOld] : CASES)
        EXPECT_EQ(ConfigLoader::isTooOld(Value::object({{"VERSION", version}}), "4"), tooOld) << version.toText();
}

TEST_F(Loader, ShowsTheDownloadAloneAndThenFallsBackToTheSum) {
    begin();
    loader().registerLoadParts({{"LOAD_ASSETS_ZIP", {98}}, {"assets", {88}}});
    loader().setLoadPartProgress("assets", 0.25, "");
    loader().setLoadPartProgress("LOAD_ASSETS_ZIP", 0.5, "");
    step(3000);
    EXPECT_THAT(std::vector(view->shown.begin(), view->shown.begin() + 2),
                ElementsAre(DoubleEq(9.8), DoubleEq(9.8 + 39.2 / 5)));
    EXPECT_NEAR(view->shown.back(), 49.125, 0.125);

    loader().registerLoadParts({{"LOAD_ASSETS_ZIP", {0}}});
    step(220);
    EXPECT_EQ(view->shown.back(), 23);

    EXPECT_THROW(loader().setLoadPartProgress("unknown", 1, ""), Error);
    EXPECT_THROW(loader().setLoadPartProgress("assets", NAN, ""), Error);
}

TEST_F(Loader, HandsOverOnlyAfterTheViewHasShownAHundred) {
    begin();
    loader().registerLoadParts({{"most", {98}}, {"last", {1}}});
    loader().setLoadPartProgress("most", 1, "");
    step(60'000);
    EXPECT_LT(view->shown.back(), 100);

    loader().setLoadPartProgress("last", 1, "");
    step(1000);
    EXPECT_EQ(std::ranges::count(view->shown, 100), 1);
    EXPECT_EQ(main->handOvers, 0);
    view->emit(IPreloaderView::COMPLETE);
    EXPECT_EQ(main->handOvers, 1);
}

TEST_F(Loader, AClassThatNobodyAddedIsAnError) {
    EXPECT_THROW(Resources::get("Main"), Error);
}

TEST(Splash, ChoosesItsPictureByTheScreen) {
    const std::tuple<int, int, const char*> CASES[] = {{320, 480, "IOS_320_480"},    {480, 800, "IOS_640_960"},
                                                       {640, 1136, "IOS_640_1136"},  {720, 1280, "IOS_750_1334"},
                                                       {768, 1024, "IOS_768_1024"},  {1536, 2048, "IOS_768_1024"},
                                                       {800, 1280, "IOS_1242_2208"}, {1080, 1920, "IOS_1242_2208"}};
    for (const auto& [width, height, picture] : CASES)
        EXPECT_EQ(PrePreloaderMobile::pictureFor(width, height), picture);
}

} // namespace
} // namespace game
