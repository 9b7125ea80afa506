#include "app/Arguments.h"
#include "engine/base/Error.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;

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

TEST(CommandLine, NamesWhatIsWrong) {
    const std::pair<std::vector<std::string>, const char*> CASES[] = {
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
        {{"--level=1002", "--storage=mine"}, "--storage"},
    };
    for (const auto& row : CASES)
        EXPECT_THAT([&] { Arguments::parse(row.first); }, ThrowsMessage<eng::Error>(HasSubstr(row.second)));
}

} // namespace
} // namespace game
