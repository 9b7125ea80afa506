#include "core/log/Log.h"

#include "core/log/DiagnosticsHost.h"
#include "core/log/Logger.h"
#include "core/log/SimpleLogger.h"
#include "core/log/TraceLog.h"
#include "core/util/Texts.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "engine/formats/Unicode.h"
#include "engine/io/Files.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"

#include <csignal>
#include <fstream>
#include <gmock/gmock.h>

namespace game {
namespace {

using testing::AllOf, testing::ElementsAre, testing::EndsWith, testing::HasSubstr, testing::StartsWith;

struct Bottle : Object {};

struct Named {
    std::string toString() const { return "the cauldron"; }
};

class LogFile : public kit::EngineTest {
protected:
    /// Without the date at the top.
    static std::string entries() {
        const std::string log = Log::getLoggerData().log;
        return log.substr(log.find('\n') + 1);
    }
    static std::string onDisk() { return files().readText(Logger::FILE_NAME).value_or(""); }
};

TEST_F(LogFile, WritesTheDateAndThenStampedLines) {
    setWallClock(1'797'786'488'000, -60);
    Log::i();
    Log::add();
    Log::add("", "dropped");
    Log::add(nullptr, "dropped");
    step(12'345);
    Log::add("[Ch]", Value::object({{"a", 1}}), Value::list({1, "x"}), nullptr, Value("text"));
    Log::n(0.1 + 0.2, true, std::vector<std::string>{"a\"b"}, std::optional<int>(), std::optional(5), 'c');
    Log::w(Ref<Object>(make<Bottle>()), Ref<Bottle>(), Named());
    Log::e("failed", std::runtime_error("no stack"));

    EXPECT_EQ(Log::getLoggerData().log, "Sun Dec 20 18:08:08 GMT+0100 2026\n"
                                        "0.000 [INFO]\n"
                                        "12.345 [Ch] {\"a\":1} [1,\"x\"] null text\n"
                                        "12.345 [DEBUG] 0.30000000000000004 true [\"a\\\"b\"] null 5 c\n"
                                        "12.345 [WARNING] [object Bottle] null the cauldron\n"
                                        "12.345 [ERROR] failed runtime_error: no stack\n"
                                        "\n");
    Log::e(Error("broken"));
    EXPECT_THAT(entries(), HasSubstr("[ERROR] Error: broken\n\tat "));
}

TEST_F(LogFile, TouchesTheFileOnlyWhenTheBufferOverflows) {
    Log::writeBufferToFile();
    const size_t start = onDisk().size();
    std::string entry;
    for (size_t count = 1; count < Logger::MAX_CHARACTERS; ++count)
        entry += "я"; // characters count, not bytes
    runState<Logger>().write(entry);
    EXPECT_EQ(onDisk().size(), start);
    Log::add("next");
    EXPECT_THAT(onDisk(), EndsWith("я\n0.000 next\n"));
}

TEST_F(LogFile, LosesNothingInTheBackgroundOrAtTheEnd) {
    struct LastWords {
        ~LastWords() { Log::add("from a destructor"); }
    };
    runState<LastWords>();
    Log::add("first");
    app().on(App::DEACTIVATE, nullptr, [] { Log::add("saved"); });
    app().setBackground(true);
    EXPECT_THAT(onDisk(), EndsWith("first\n0.000 saved\n"));

    Log::add("last");
    restart();
    EXPECT_THAT(Log::getLoggerData().oldLog, AllOf(HasSubstr("first"), HasSubstr("last")));
    EXPECT_EQ(entries(), "");
}

TEST_F(LogFile, PutsTheIdentityAboveTheOldLog) {
    struct Host : DiagnosticsHost {
        Identity identity() const override { return {"fbm", "77", "gs", "ad", "nid", "Phone 1"}; }
    };
    EXPECT_THAT(Log::getLoggerData().oldLog, AllOf(StartsWith("SocUID:\n"), EndsWith("Length: 0\n")));
    restart();
    kit::putFile(Logger::FILE_NAME, "ёж\n");
    DiagnosticsHost::install(std::make_unique<Host>());
    EXPECT_EQ(Log::getLoggerData().oldLog,
              "SocUID:fbm 77\nGameServiceID:gs\nidfa:ad\nkelto_id:nid\nbuild:1.3.1 #4\nmodel:Phone 1\n\n\n"
              "-------------- START OLD LOG ---------------- Length: 3\nёж\n");
}

TEST_F(LogFile, NeverThrowsOrCallsItself) {
    TraceLog::settings().output = [](const std::string&) {};
    Log::setErrorLog([](Printables) {
        Log::e("from the hook");
        throw Error("hook");
    });
    Value loop = Value::list();
    loop.push(loop);
    Log::e("kept", loop);
    loop.clear();
    EXPECT_EQ(entries(), "0.000 [ERROR] kept [object Object]\n");

    files().setFreeBytes(0);
    Log::add(std::string(Logger::MAX_CHARACTERS, 'x'));
    files().setFreeBytes(1 << 20);
    EXPECT_THAT(entries(), HasSubstr("cannot write log.txt"));
}

TEST_F(LogFile, SwitchedOffItTouchesNoFileButStillCallsHooks) {
    std::string heard;
    Log::setEnabled(false);
    Log::setWarnLog([&](Printables arguments) { heard = joined(arguments); });
    Log::w("[Ch]", 5);
    Log::writeBufferToFile();
    EXPECT_EQ(heard, "[Ch] 5");
    EXPECT_FALSE(files().exists(Logger::FILE_NAME));
}

TEST_F(LogFile, OptimizeHidesLevelsAndSecrets) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"a": {"levels": [1]}, "coins": 5})", R"({"a":{"levels":"[LEVELS_INFO]"},"coins":5})"},
        {R"([{"access_token":"t","Email":"a@b","sig":1,"mail":[2]}])",
         R"([{"access_token":"[HIDDEN]","Email":"[HIDDEN]","sig":"[HIDDEN]","mail":[2]}])"},
        {R"({"inner":"{\"receipt\":\"r\",\"n\":1}"})", R"({"inner":"{\"receipt\":[HIDDEN],\"n\":1}"})"},
        {R"({"session_key": "a\"b", "cut": "of)", R"({"session_key": [HIDDEN], "cut": "of)"},
        {"uid=7&auth_key=abc&x=1", "uid=7&auth_key=[HIDDEN]&x=1"},
        {"eyJzZXNzaW9uX2tleSI6ICJzZWNyZXQgc2VjcmV0IHNlY3JldCJ9", "[HIDDEN]"},
        {"<html>Bad Gateway</html>", "<html>Bad Gateway</html>"},
    };
    for (const auto& [reply, logged] : cases)
        EXPECT_EQ(Log::optimize(reply), logged + std::string(" ..."));

    const std::string cut = Log::optimize(replaceAll(std::string(4000, '.'), ".", "я"));
    EXPECT_EQ(utf16Length(cut), 3004u);
    EXPECT_TRUE(isValidUtf8(cut));
}

TEST_F(LogFile, HidesSecretsHoweverADocumentOrLinkIsPassed) {
    const std::string reply = R"({"purchase":{"signature":"sesame"},"coins":5})";
    const Value data = parseJson(reply);
    Log::i(data, std::optional(data), std::vector{data}, reply, Value(reply));
    Log::i("link", "game://open?reward=7&sig_reward=sesame", Value::object({{"privateKey", "sesame"}}));
    Log::i("[Session]::start - token: none");

    const std::string log = entries();
    EXPECT_EQ(log.find("sesame"), log.npos) << log;
    EXPECT_THAT(log, HasSubstr(R"({"purchase":{"signature":"[HIDDEN]"},"coins":5})"));
    EXPECT_THAT(log, HasSubstr("game://open?reward=7&sig_reward=[HIDDEN]"));
    EXPECT_THAT(log, HasSubstr("[Session]::start - token: none"));
}

TEST_F(LogFile, HidesNamedSecretsInPlainTexts) {
    const std::pair<const char*, const char*> cases[] = {
        {"login with session_key=sesame failed", "login with session_key=[HIDDEN] failed"},
        {R"(reply: {"token":"sesame","n":1})", R"(reply: {"token":[HIDDEN],"n":1})"},
        {"access_token: sesame", "access_token: [HIDDEN]"},
        {"GET https://mirel:ses@me@host.test/a@b", "GET https://[HIDDEN]@host.test/a@b"},
        {"Session::start /home/somebody/with/a/long/path/to/the/storage/folder", nullptr},
    };
    for (const auto& [text, logged] : cases) {
        Log::add(text);
        EXPECT_THAT(entries(), EndsWith(concat(logged ? logged : text, "\n")));
    }
    Log::e(std::runtime_error(R"(refused {"receipt":"sesame"})"));
    Log::i("sig =", "sesame");
    EXPECT_THAT(entries(), testing::Not(HasSubstr("sesame")));
}

TEST(LogOfACrash, HasTheLastLinesAndTheCrashItself) {
    const kit::TemporaryFolder storage;
    const auto crash = [] {
        Log::add("last words");
        std::abort();
    };
    EXPECT_EXIT(run({.backend = Backend::Null, .simulated = false, .storageDir = storage.path()}, crash),
                testing::KilledBySignal(SIGABRT), "");
    std::ifstream file(storage.path() + "/log.txt");
    EXPECT_THAT(std::string(std::istreambuf_iterator<char>(file), {}),
                AllOf(HasSubstr("last words\n[CRASH] SIGABRT\n"), HasSubstr("(abort+")));
}

TEST_F(LogFile, SimpleLoggerDropsLinesUntilItIsRouted) {
    SimpleLogger::e("dropped");
    SimpleLogger::routeToLog();
    SimpleLogger::a("a");
    SimpleLogger::n("n");
    SimpleLogger::w("w");
    EXPECT_FALSE(SimpleLogger::overrideLogMethod("in", [](Printables) {}));
    EXPECT_EQ(entries(), "0.000 a\n0.000 [DEBUG] n\n0.000 [WARNING] w\n"
                         "0.000 [ERROR] overrideLogMethod(in,function) failed to override method with name: in\n");
}

TEST_F(LogFile, TraceLinesGoToTheConsoleByChannel) {
    std::vector<std::string> lines;
    TraceLog::settings().output = [&](const std::string& line) { lines.push_back(line); };
    setWallClock(((9 * 60 + 5) * 60 + 3) * 1000 + 42);
    TraceLog::setChannelsPriorityByData({{"quiet", TraceLog::WARN_PRIORITY}, {"view", 0}});
    TraceLog::fatal2("quiet", "dropped");
    TraceLog::log2("view", Named(), "built");
    TraceLog::settings().isOmmitObjectAsSubChannel = true;
    TraceLog::warn2("view", Named(), 5);
    EXPECT_THAT(lines,
                ElementsAre("[LOG] 09:05:03.042 » [view] the cauldron built", "[WARN]! 09:05:03.042 » [view]  5"));
    EXPECT_EQ(entries(), "");
}

} // namespace
} // namespace game
