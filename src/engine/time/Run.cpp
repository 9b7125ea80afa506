#include "engine/time/Run.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/detail/RunEnd.h"
#include "engine/display/Stage.h"
#include "engine/io/detail/StorageLock.h"
#include "engine/time/detail/Loop.h"
#include "engine/time/detail/Reports.h"

#include <cstdlib>
#include <random>
#include <sys/stat.h>

namespace eng {
namespace {

struct Settings {
    Config config{.backend = Backend::Null, .simulated = true, .seed = 1};
    bool inRun = false;
};

std::string userDataFolder() {
    const char* chosen = std::getenv("XDG_DATA_HOME");
    if (chosen && *chosen == '/')
        return chosen;
    const char* home = std::getenv("HOME");
    return std::string(home && *home ? home : ".") + "/.local/share";
}

std::uint64_t systemSeed() {
    std::random_device device;
    return std::uint64_t(device()) << 32 | device();
}

Config completed(Config config) {
    config.simulated = config.simulated.value_or(config.backend != Backend::Window);
    if (!config.seed)
        config.seed = *config.simulated ? 1 : systemSeed();
    if (config.title.empty())
        config.title = config.name;
    if (config.storageDir.empty()) {
        config.storageDir = userDataFolder() + "/" + config.name;
        // An earlier version left it open to all. A folder that the user has named keeps the rights that it has.
        chmod(config.storageDir.c_str(), S_IRWXU);
    }
    return config;
}

} // namespace

const Config& config() {
    return runState<Settings>().config;
}

bool simulated() {
    return *config().simulated;
}

Run::Run(Config config) {
    if (runState<Settings>().inRun)
        throw Error("A run is going on already");
    destroyRunStates(); // of code that used the engine outside a run
    runState<Settings>() = {completed(std::move(config)), true};
    try {
        // First, so that it is held until the last store is written. Tools in simulated time run side by side.
        if (!simulated() && !runState<StorageLock>().take(eng::config().storageDir))
            throw Error(eng::config().title + " is already running.");
        seedRandom(*eng::config().seed);
        loop();
        // The stage brings the window, which must outlast all that holds a texture.
        if (eng::config().backend != Backend::Null)
            stage();
    } catch (...) {
        destroyRunStates();
        throw;
    }
}

Run::~Run() {
    loop().windDown();
    destroyRunStates();
}

int run(Config config, const std::function<void()>& start) {
    std::optional<Run> running;
    try {
        running.emplace(std::move(config));
    } catch (const Error& error) {
        logMessage(LogLevel::Error, error.message());
        return EXIT_FAILURE;
    }
    if (simulated()) {
        start();
    } else {
        postReport(start);
        loop().runToEnd();
    }
    return EXIT_SUCCESS;
}

void step(double ms) {
    loop().step(ms, nullptr);
}

void stepFrames(int frames) {
    for (int i = 0; i < frames; ++i)
        step(loop().untilFrameMs());
}

bool stepUntil(const std::function<bool()>& condition, double maxMs) {
    return loop().step(maxMs, condition);
}

} // namespace eng
