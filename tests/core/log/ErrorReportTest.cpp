#include "core/log/Autolog.h"
#include "core/log/BugReporter.h"
#include "core/log/Diagnostics.h"
#include "core/log/HelpFunctions.h"
#include "core/log/Log.h"
#include "core/log/Logger.h"
#include "core/log/TraceLog.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/formats/Unicode.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::AllOf, testing::ElementsAre, testing::EndsWith, testing::HasSubstr;

class ErrorReport : public kit::EngineTest {
protected:
    ErrorReport() {
        installDiagnostics();
        Autolog::setEndpoint("https://reports.test/test/bug_report.php", "42");
        TraceLog::settings().output = [](const std::string&) {};
    }

    void escape(std::function<void()> thrower) {
        after(0, std::move(thrower));
        step(1);
        EXPECT_EQ(takeUncaught().size(), 1u);
    }

    static std::vector<std::string> tags() {
        std::vector<std::string> result;
        for (const HttpCall& call : http().log())
            result.push_back(call.field("tag"));
        return result;
    }
};

TEST_F(ErrorReport, CarriesTheVeryErrorThatItReports) {
    logWarning("no such curve");
    escape([] { throw Error("null board", 1009); });

    ASSERT_THAT(tags(), ElementsAre("mobile_100300100-exception_1009_dbg"));
    const HttpCall& post = http().log()[0];
    EXPECT_EQ(post.method, "POST");
    EXPECT_EQ(post.field("user_id"), "42");
    EXPECT_EQ(post.field("network"), "dev_fb");
    EXPECT_THAT(post.field("log"),
                AllOf(HasSubstr("[WARNING] [Engine] no such curve"),
                      HasSubstr("GlobalErrorHandler:  1009 errorID=1009, message=null board, name=Error, stackTrace="),
                      EndsWith("\n\nNO GAME DUMP")));
}

TEST_F(ErrorReport, TagsTellWhatWasThrown) {
    escape([] { throw Error("only logged", HelpFunctions::UNREPORTED_ERROR_ID); });
    escape([] { throw std::out_of_range("no stack"); });
    escape([] { throw 5; });
    Autolog::sendLogToServer();
    step(1);
    EXPECT_THAT(tags(), ElementsAre("mobile_100300100-exception_0", "mobile_100300100-exception_0_dbg",
                                    "mobile_100300100-null_dbg"));
    EXPECT_THAT(Log::getLoggerData().log, HasSubstr("only logged"));
}

TEST_F(ErrorReport, LogsEveryFailureButPostsTwentyAMinute) {
    for (int second = 0; second < 60; ++second) {
        Autolog::sendLogToServer(concat("second_", second), std::runtime_error("again"));
        step(1000);
    }
    EXPECT_EQ(tags().size(), 20u);
    EXPECT_THAT(Log::getLoggerData().log, HasSubstr("second_59 again"));
    Autolog::sendLogToServer("later");
    step(1);
    EXPECT_EQ(tags().size(), 21u);
}

TEST_F(ErrorReport, AndTheLogKeepTheirStartAndEndWithinBounds) {
    Log::add("first words");
    std::string noise;
    while (noise.size() < 1000)
        noise += "ёж";
    for (int line = 0; line < 3000; ++line) {
        Log::add(noise);
        ASSERT_LE(files().size(Logger::FILE_NAME), Logger::MAX_FILE_BYTES);
    }
    while (noise.size() < Logger::MAX_FILE_BYTES)
        noise += noise;
    Log::add(noise, "last words");
    Autolog::sendLogToServer("flood");
    step(1);

    const std::string posted = http().log().at(0).field("log");
    EXPECT_LE(posted.size(), Autolog::MAX_LOG_BYTES);
    for (const std::string& log : {posted, Log::getLoggerData().log}) {
        for (const char* words : {"first words", "left out", "last words"})
            EXPECT_NE(log.find(words), log.npos) << words;
        EXPECT_TRUE(isValidUtf8(log));
    }
}

TEST_F(ErrorReport, AFailureWhileReportingIsNotReportedAgain) {
    Autolog::setGetScreenShotBase64([](double, int, int) -> std::string {
        Autolog::sendLogToServer("inner");
        throw Error("no picture");
    });
    Autolog::sendLogToServer("outer");
    Autolog::setGetScreenShotBase64([](double, int, int) { return "UE5H"; });

    // Without a dispatcher this handler throws from inside the handlers.
    app().onUncaught(BugReporter::uncaughtErrorHandler);
    escape([] { BugReporter::errorReport("config is empty"); });
    ASSERT_THAT(tags(), ElementsAre("mobile_100300100-exception_0_dbg"));
    EXPECT_EQ(http().log()[0].field("screen"), "UE5H");

    int passedOn = 0;
    app().on(BugReporter::UNCAUGHT_ERROR, nullptr, [&] { ++passedOn; });
    BugReporter::setErrorEventDispatcher(&app());
    escape([] { BugReporter::errorReport("again"); });
    EXPECT_EQ(passedOn, 1);
}

} // namespace
} // namespace game
