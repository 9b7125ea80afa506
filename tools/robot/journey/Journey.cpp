#include "robot/journey/Journey.h"

#include "core/util/Printable.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/time/Run.h"
#include "kit/Game.h"
#include "kit/Packs.h"
#include "robot/journey/Traveller.h"
#include "robot/journey/Watch.h"

#include <ctime>
#include <filesystem>
#include <fstream>

namespace game {
namespace {

constexpr double PICTURE_SCALE = 0.5;
constexpr double POSE_MS = 2500;       ///< a scene has come to rest by then
constexpr int MAX_SCENES_A_WIN = 2000; ///< more are a circle of dialogs, or a level that cannot be won

void photograph(const std::string& folder, int number, const std::string& scene) {
    std::filesystem::create_directories(folder);
    const std::string digits = std::to_string(100'000 + number).substr(1);
    const Bytes png = encodePng(stage().capture());
    std::ofstream(folder + "/" + digits + "-" + scene + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), std::ssize(png));
}

} // namespace

Journey::Report Journey::travel() const {
    const std::clock_t began = std::clock();
    const kit::TemporaryFolder storage;
    const Run run(kit::withPacks({.backend = pictures.empty() ? Backend::Null : Backend::Offscreen,
                                  .scale = PICTURE_SCALE,
                                  .seed = seed,
                                  .storageDir = storage.path()}));
    kit::Servers servers;
    kit::launchGame(servers, {.download = true, .options = {.language = language, .practice = true}});
    const Ref<Watch> watch = make<Watch>();
    Traveller traveller(seed);

    Report report;
    for (int scenes = 0, scenesAtWin = 0; traveller.bestWin() < to && !report.stuck;) {
        traveller.act();
        if (std::exchange(report.level, traveller.bestWin()) != traveller.bestWin())
            scenesAtWin = scenes;
        if (watch->look() && (++scenes, !pictures.empty())) {
            step(POSE_MS);
            photograph(pictures, scenes, watch->scene());
        }
        servers.forgetCalls();
        report.stuck = watch->isStuck() || scenes - scenesAtWin > MAX_SCENES_A_WIN;
    }

    if (report.stuck)
        report.findings = watch->describe() + "\n";
    for (const auto& [line, times] : watch->errors)
        report.findings += concat(times, " × ", line, "\n");
    report.games = watch->games;
    report.errors = watch->errorCount();
    report.peakMb = roundHalfUp(peakMegabytes());
    report.seconds = roundHalfUp(10.0 * static_cast<double>(std::clock() - began) / CLOCKS_PER_SEC) / 10;
    return report;
}

Value Journey::Report::toValue() const {
    return Value::object({{"level", level},
                          {"games", games},
                          {"stuck", stuck ? 1 : 0},
                          {"errors", errors},
                          {"peak_mb", peakMb},
                          {"seconds", seconds}});
}

} // namespace game
