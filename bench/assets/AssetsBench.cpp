// What art costs a robot: loading the board's packs on the null back end, and what every new or removed piece asks for.
#include "assets/LevelAssetNeeds.h"
#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/display/Stage.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "match3/animations/CollectBulbAnimations.h"
#include "match3/animations/Match3Animation.h"
#include "match3/animations/Match4Animation.h"
#include "match3/board/fruit/looks/HotspotAnimation.h"
#include "rules/FruitList.h"
#include "ui/RunningLevel.h"

#include <chrono>
#include <cstdio>

using namespace game;

namespace {

constexpr int TIMES = 20'000;

struct Level final : RunningLevel {
    void scaleCells(double) override {}
};

void measure(const char* title, int times, const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i)
        work();
    const std::chrono::duration<double, std::micro> spent = std::chrono::steady_clock::now() - start;
    std::printf("%-44s %10.2f µs\n", title, spent.count() / times);
}

/// Made, shown for one frame and disposed.
template <class Animation, class... A>
void measureAnimation(const char* title, A... arguments) {
    measure(title, TIMES, [=] {
        stage().add(make<Animation>(arguments...));
        stepFrames(1);
        stage().removeAll(true);
    });
}

void loadBoard() {
    AssetManagerZip& assets = TesselAssets::instance().getAssets();
    for (const auto& names : {TesselAtlas::getStartGameAtlas(), packsOf(LevelAssetNeeds::everything())})
        for (const std::string& name : names)
            assets.enqueue(TesselAssets::packPath(name));
    assets.loadQueue([](double) {});
    stepUntil([&] { return !assets.isLoading(); }, 10'000);
}

} // namespace

int main() {
    const Run run({.backend = Backend::Null, .dataDir = BUILD_ROOT "/data", .storageDir = BUILD_ROOT "/bench-storage"});
    Log::setEnabled(false);
    engine().start();
    Level level;
    RunningLevel::install(&level);

    measure("loading every pack of the board", 1, loadBoard);
    measure("a bottle's image by name", TIMES, [] { TesselAssets::instance().getImage("bottle_full_red"); });
    measure("an empty frame", TIMES, [] { stepFrames(1); });
    measureAnimation<Match3Animation>("match flash (sequence)", RANK_NONE, COLOR_RED);
    measureAnimation<HotspotAnimation>("bottle glow (three sequences)", COLOR_RED, 2);
    measureAnimation<Match4Animation>("flash of a four (armature)", COLOR_RED, Point{1, 0});
    measureAnimation<CollectBulbAnimations>("flight to a goal", FRUIT_RED, COLOR_RED, Point{0, 500});
}
