#include "kit/Packs.h"

#include "assets/LevelAssetNeeds.h"
#include "assets/TesselAssets.h"
#include "engine/io/Files.h"
#include "kit/Folders.h"
#include "kit/Outside.h"
#include "kit/SmallArt.h"

namespace kit {
namespace {

using game::TesselAssets;

constexpr double LOAD_TIMEOUT_MS = 10'000;

void loadQueued() {
    game::AssetManagerZip& assets = TesselAssets::instance().getAssets();
    assets.loadQueue([](double) {});
    EXPECT_TRUE(eng::stepUntil([&] { return !assets.isLoading(); }, LOAD_TIMEOUT_MS));
}

void enqueue(const std::string& path) {
    EXPECT_TRUE(eng::files().exists(path, eng::Root::Install)) << path << ": build the target \"packs\"";
    TesselAssets::instance().getAssets().enqueue(path);
}

} // namespace

std::string packsFolder() {
    return sourceFolder() + "/build/data";
}

eng::Config withPacks(eng::Config config) {
    config.dataDir = packsFolder();
    return config;
}

void loadPacks(const std::vector<std::string>& names) {
    for (const std::string& name : names)
        enqueue(TesselAssets::packPath(name));
    loadQueued();
}

void replaceByEmptyPack(const std::string& name) {
    putFile(TesselAssets::packPath(name), zipFile({{"empty.txt", {}}}));
}

void loadBoardPacks() {
    loadPacks(game::TesselAtlas::getStartGameAtlas());
    loadPacks(game::packsOf(game::LevelAssetNeeds::everything()));
}

void loadConfigPacks() {
    enqueue("config");
    loadQueued();
}

} // namespace kit
