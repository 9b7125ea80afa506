#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "kit/Packs.h"
#include "rules/LevelParams.h"

using namespace game;

namespace {

struct ShippedLevels : kit::EngineTest {
    ShippedLevels() : EngineTest(kit::withPacks()) { kit::loadConfigPacks(); }
};

} // namespace

TEST_F(ShippedLevels, AreReadWithoutAComplaint) {
    LevelParams::setLevelFile(TesselAssets::instance().getConfig("levels_android"));
    ASSERT_TRUE(LevelParams::levelFile().has("2"));
    const auto fail = [](Printables words) { ADD_FAILURE() << joined(words); };
    Log::setWarnLog(fail);
    Log::setErrorLog(fail);
    for (const std::string& number : LevelParams::levelFile().keys())
        EXPECT_FALSE(LevelParams::getLevelById(std::stoi(number))->victory.empty()) << number;
}
