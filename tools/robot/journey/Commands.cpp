#include "robot/journey/Commands.h"

#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "robot/journey/Journey.h"
#include "robot/monkey/Monkey.h"

#include <algorithm>
#include <iostream>
#include <map>

namespace game {
namespace {

constexpr const char* JOURNEY_USAGE = R"(robot journey [options]     plays the whole game as a new player, by touch
  --to LEVEL       until this level is won (1015)
  --seed S         (1)
  --language L     {languages}
  --pictures DIR   a picture of every scene
The exit code is 1 when nothing has answered a touch for a minute, or the game has logged an error.
)";

constexpr const char* MONKEY_USAGE = R"(robot monkey [options]     does to the whole game what people and networks do
  --steps N     (1000)
  --seed S      the same seed gives the same run (1)
  --diary N     tell the last N things that it did and saw
  --log N       the same, with the game's log between them
It stops at its first finding, and the exit code is then 1.
)";

using Options = std::map<std::string, std::function<void(const std::string&)>>;

/// The exit code, when there is nothing more to do: after the usage was asked for, or told because of an option that is
/// unknown or lacks a good value.
std::optional<int> read(const std::vector<std::string>& words, const Options& options, const std::string& usage) try {
    if (std::ranges::count(words, "--help") > 0) {
        std::cout << usage;
        return 0;
    }
    for (std::size_t i = 0; i < words.size(); i += 2)
        options.at(words[i])(words.at(i + 1));
    return {};
} catch (const std::logic_error&) {
    std::cerr << usage;
    return 2;
}

std::string languageFrom(const std::string& code) {
    if (std::ranges::count(LangManager::VALID_LANGS, code) == 0)
        throw std::invalid_argument(code);
    return code;
}

} // namespace

int journeyCommand(const std::vector<std::string>& words) {
    Journey journey;
    const Options options = {{"--to", [&](const std::string& value) { journey.to = std::stoi(value); }},
                             {"--seed", [&](const std::string& value) { journey.seed = std::stoull(value); }},
                             {"--language", [&](const std::string& value) { journey.language = languageFrom(value); }},
                             {"--pictures", [&](const std::string& value) { journey.pictures = value; }}};
    const std::string usage = replaceAll(
        JOURNEY_USAGE, "{languages}", join({LangManager::VALID_LANGS.begin(), LangManager::VALID_LANGS.end()}, ", "));
    if (const std::optional<int> code = read(words, options, usage))
        return *code;
    const Journey::Report report = journey.travel();
    std::cerr << report.findings;
    std::cout << writeJson(report.toValue()) << std::endl;
    return report.stuck || report.errors > 0 ? 1 : 0;
}

int monkeyCommand(const std::vector<std::string>& words) {
    Monkey monkey;
    const auto keepDiary = [&](const std::string& value) { monkey.diaryLines = std::stoi(value); };
    const auto keepLog = [&](const std::string& value) {
        keepDiary(value);
        monkey.keepsLog = true;
    };
    const Options options = {{"--steps", [&](const std::string& value) { monkey.steps = std::stoi(value); }},
                             {"--seed", [&](const std::string& value) { monkey.seed = std::stoull(value); }},
                             {"--diary", keepDiary},
                             {"--log", keepLog}};
    if (const std::optional<int> code = read(words, options, MONKEY_USAGE))
        return *code;
    const Monkey::Report report = monkey.play();
    std::cerr << report.diary << "never saw: " << join(report.dialogsNeverSeen, " ") << '\n' << report.findings;
    std::cout << writeJson(report.toValue()) << std::endl;
    return report.findings.empty() ? 0 : 1;
}

} // namespace game
