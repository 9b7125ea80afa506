#include "robot/journey/Commands.h"

#include "engine/formats/Json.h"
#include "robot/journey/Journey.h"

#include <iostream>
#include <map>

namespace game {
namespace {

constexpr const char* JOURNEY_USAGE = R"(robot journey [options]     plays the whole game as a new player, by touch
  --to LEVEL       until this level is won (1015)
  --seed S         (1)
  --language L     ru, en, fr, it, pt, de, es or ja
  --pictures DIR   a picture of every scene
The exit code is 1 when nothing has answered a touch for a minute, or the game has logged an error.
)";

using Options = std::map<std::string, std::function<void(const std::string&)>>;

/// False for an unknown option, and for a value that is missing or no number.
bool read(const std::vector<std::string>& words, const Options& options) try {
    for (std::size_t i = 0; i < words.size(); i += 2)
        options.at(words[i])(words.at(i + 1));
    return true;
} catch (const std::logic_error&) {
    return false;
}

} // namespace

int journeyCommand(const std::vector<std::string>& words) {
    Journey journey;
    if (!read(words, {{"--to", [&](const std::string& value) { journey.to = std::stoi(value); }},
                      {"--seed", [&](const std::string& value) { journey.seed = std::stoull(value); }},
                      {"--language", [&](const std::string& value) { journey.language = value; }},
                      {"--pictures", [&](const std::string& value) { journey.pictures = value; }}})) {
        std::cerr << JOURNEY_USAGE;
        return 2;
    }
    const Journey::Report report = journey.travel();
    std::cerr << report.findings;
    std::cout << writeJson(report.toValue()) << std::endl;
    return report.stuck || report.errors > 0 ? 1 : 0;
}

} // namespace game
