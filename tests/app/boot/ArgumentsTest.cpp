#include "app/Arguments.h"
#include "core/text/LangManager.h"
#include "engine/base/Error.h"
#include "kit/Folders.h"
#include "kit/Player.h"
#include "player/catalog/LocationList.h"

#include <cstdio>
#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre, testing::HasSubstr;
using Words = std::vector<std::string>;

TEST(CommandLine, TakesValuesInBothFormsAndPassesLaunchParametersOn) {
    const Arguments arguments = Arguments::parse(
        {"--level", "1012", "--screen=1", "--language", "de", "--network=fbm", "--asset-host=a:80", "mirel://x?a=b"});
    EXPECT_EQ(arguments.options.shortcut->level, 1012);
    EXPECT_EQ(arguments.options.shortcut->screen, 1);
    EXPECT_EQ(arguments.options.language, "de");
    EXPECT_EQ(arguments.options.assetHost, "a:80");
    EXPECT_THAT(arguments.forGame, ElementsAre("--network=fbm", "mirel://x?a=b"));
    EXPECT_FALSE(Arguments::parse({}).options.shortcut);
}

/// What ./play says on a machine without a display, which it looks for after its arguments and before anything else.
std::string answerOfPlay(const Words& words) {
    // Bash would complain of a locale that this machine lacks.
    std::string command =
        "env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER LC_ALL=C '" + kit::sourceFolder() + "/play'";
    for (const std::string& word : words)
        command += " '" + word + "'";
    FILE* pipe = popen((command + " 2>&1").c_str(), "r");
    std::string answer;
    for (int letter; (letter = std::fgetc(pipe)) != EOF;)
        answer += static_cast<char>(letter);
    pclose(pipe);
    return answer;
}

TEST(CommandLine, NamesWhatIsWrongAndPlayRefusesItBeforeTheBuild) {
    const std::pair<Words, const char*> CASES[] = {
        {{"--levle", "3"}, "'--levle'"},
        {{"--langauge=de"}, "'--langauge=de'"},
        {{"1012"}, "'1012'"},
        {{"--"}, "'--'"},
        {{"--level"}, "--level needs"},
        {{"--level", "12x"}, "'12x'"},
        {{"--level=99999999999"}, "'99999999999'"},
        {{"--screen=3"}, "'3'"},
        {{"--language=ko"}, "'ko'"},
        {{"--asset-host=file:///etc"}, "'file:///etc'"},
        {{"--services=no/such.json"}, "'no/such.json'"},
    };
    for (const auto& row : CASES) {
        EXPECT_THAT([&] { Arguments::parse(row.first); }, testing::ThrowsMessage<eng::Error>(HasSubstr(row.second)));
        EXPECT_THAT(answerOfPlay(row.first), HasSubstr("Cannot use " + row.first[0]));
    }
    EXPECT_THROW(Arguments::parse({"--level=1002", "--storage=mine"}), eng::Error);
    EXPECT_THAT(answerOfPlay({"--level", "1012", "--language=de", "--services=/dev/null", "--network=fbm", "a://b"}),
                HasSubstr("no display"));
    EXPECT_EQ(answerOfPlay({"--help"}), Arguments::usage());
}

class Usage : public kit::PlayerTest {};

TEST_F(Usage, ListsTheLanguagesAndTheLevelsThatExist) {
    for (const auto& language : LangManager::VALID_LANGS)
        EXPECT_NO_THROW(Arguments::parse({"--language", std::string(language)}));
    for (const int last : {LocationList::finalLevel(), LocationList::finalLevelMirelWorld()}) {
        EXPECT_NO_THROW(Arguments::parse({"--level", std::to_string(last)}));
        EXPECT_THROW(Arguments::parse({"--level", std::to_string(last + 1)}), eng::Error);
    }
}

} // namespace
} // namespace game
