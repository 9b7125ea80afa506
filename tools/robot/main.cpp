// Plays levels without a window and prints one line of JSON for each; see USAGE.

#include "assets/LevelAssetNeeds.h"
#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/base/Error.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "match3/play/TaskLog.h"
#include "robot/journey/Commands.h"
#include "rules/LevelParams.h"
#include "standin/Robot.h"

#include <algorithm>
#include <ctime>
#include <fstream>
#include <iostream>
#include <map>

using namespace game;

namespace {

constexpr const char* USAGE = R"(robot LEVEL... [options]     LEVEL is a number, a range such as 1001-1060, or "all"
  --games N     games a level (20)
  --seed S      of the first game; the next has S + 1 (1)
  --file FILE   a level file in place of the game's own
  --limit N     moves or seconds in place of the level's own
  --details     also list, for each game won, how much of the limit it needed, the final percent and the seconds of
                its winner bonus; and of every game how much of the limit it took to meet each goal, by the goal's
                number in the level file, and the seconds of its longest turn
  --no-bonus    end a game when its winner bonus begins: quicker, but without a percent
  --careless    play any legal swap, like a beginner who only follows the hint
  --bare        without the art
  --wild        try to break the game: boosters, cancels, pauses, going on after a loss
  --persistent  go on after every loss; tell how many games went on, and how many of them were rescued by doing so once.
                Name the games that are not won at all; those that are only counted as lost had no move left. With
                --wild, boosters come before the first loss
  --inspect     look at the board before every move
  --courses     also list a sum over each game's tasks: equal sums before and after a change mean equal games
  --log         tell the game's warnings and errors at the end
The exit code is 1 when a game got stuck, an error escaped, an inspection found something or --persistent named a game.
For the whole game: robot journey --help, robot monkey --help
)";

struct Options {
    std::vector<int> levels;
    bool allLevels = false;
    int games = 20;
    std::uint64_t seed = 1;
    std::string file;
    int limit = 0;
    bool details = false;
    bool noBonus = false;
    bool bare = false;
    bool courses = false;
    bool log = false;
    Robot::Habits habits;
};

Options parse(const std::vector<std::string>& words) {
    Options options;
    const std::map<std::string, bool*> switches = {{"all", &options.allLevels},
                                                   {"--details", &options.details},
                                                   {"--bare", &options.bare},
                                                   {"--log", &options.log},
                                                   {"--no-bonus", &options.noBonus},
                                                   {"--careless", &options.habits.careless},
                                                   {"--courses", &options.courses},
                                                   {"--wild", &options.habits.wild},
                                                   {"--inspect", &options.habits.inspects},
                                                   {"--persistent", &options.habits.persistent}};
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        if (switches.contains(word))
            *switches.at(word) = true;
        else if (word == "--games")
            options.games = std::stoi(words.at(++i));
        else if (word == "--seed")
            options.seed = std::stoull(words.at(++i));
        else if (word == "--limit")
            options.limit = std::stoi(words.at(++i));
        else if (word == "--file")
            options.file = words.at(++i);
        else // without a dash, the last level of the range is the first
            for (int level = std::stoi(word); level <= std::stoi(word.substr(word.find('-') + 1)); ++level)
                options.levels.push_back(level);
    }
    if (options.levels.empty() && !options.allLevels)
        throw std::invalid_argument("no level");
    return options;
}

void loadPacks(const Options& options) {
    AssetManagerZip& assets = TesselAssets::instance().getAssets();
    assets.enqueue("config");
    if (!options.bare)
        for (const auto& packs : {TesselAtlas::getStartGameAtlas(), packsOf(LevelAssetNeeds::everything())})
            for (const std::string& pack : packs)
                assets.enqueue(TesselAssets::packPath(pack));
    assets.loadQueue([](double) {});
    stepUntil([&] { return !assets.isLoading(); }, Robot::TURN_LIMIT_MS);
}

Value readLevels(const Options& options) {
    if (options.file.empty())
        return TesselAssets::instance().getConfig("levels_android");
    std::ifstream file(options.file);
    if (!file)
        throw Error("Cannot read " + options.file);
    return parseJson(std::string(std::istreambuf_iterator<char>(file), {}));
}

/// Of the names and priorities of all tasks since the last call.
std::string courseSum() {
    std::string text;
    for (const TaskLog::Entry& task : std::exchange(taskLog().started, {}))
        text += task.name + ' ' + std::to_string(task.priority) + '\n';
    return md5(text);
}

class Session {
public:
    explicit Session(Options options) : _options(std::move(options)) {}

    /// Whether all went well.
    bool run() {
        listen();
        DimensionManager::init();
        engine().start();
        loadPacks(_options);
        const Value levels = readLevels(_options);
        LevelParams::setLevelFile(levels);
        if (_options.allLevels)
            for (const auto& [number, entry] : levels.entries())
                _options.levels.push_back(std::stoi(number));

        for (const int level : _options.levels) {
            if (!levels.has(std::to_string(level)))
                throw Error("There is no level " + std::to_string(level));
            playLevel(level);
        }
        for (const auto& [line, times] : _logged)
            std::cerr << times << " × " << line << '\n';
        return _sound;
    }

private:
    void listen() {
        Log::setEnabled(false);
        const auto onError = [this](Printables words) {
            const std::string line = joined(words);
            if (line.starts_with("[TaskManager]") || line.starts_with("TaskManager"))
                complain(line);
            else if (_options.log)
                ++_logged[line];
        };
        Log::setErrorLog(onError);
        if (_options.log)
            Log::setWarnLog([this](Printables words) { ++_logged[joined(words)]; });
        app().onUncaught([this](Uncaught& error) { complain("uncaught: " + error.message); });
    }

    void complain(const std::string& text) {
        std::cerr << "level " << _level << ", seed " << _seed << ": " << text << '\n';
        _sound = false;
    }

    void playLevel(int level) {
        using Outcome = Robot::Game::Outcome;
        _level = level;
        Robot robot(_options.habits);
        robot.limit = _options.limit;
        robot.skipsBonus = _options.noBonus;
        std::map<Outcome, int> outcomes;
        int turns = 0, shuffles = 0, dry = 0, continued = 0, rescued = 0;
        Value wins = Value::list(), met = Value::list(), longestTurns = Value::list(), courses = Value::list();
        taskLog().recording = _options.courses;
        const std::clock_t began = std::clock();
        for (_seed = _options.seed; _seed < _options.seed + _options.games; ++_seed) {
            const Robot::Game game = robot.play(level, _seed);
            ++outcomes[game.outcome];
            turns += game.turns;
            shuffles += game.shuffles;
            dry += game.bursts == 0;
            continued += game.continuations > 0;
            rescued += game.continuations == 1 && game.outcome == Outcome::Won;
            if (game.outcome == Outcome::Won)
                wins.push(Value::list({game.needed, game.percent, game.bonus}));
            Value goals = Value::object();
            for (const auto& [goal, needed] : game.met)
                goals.set(std::to_string(goal), needed);
            met.push(goals);
            longestTurns.push(game.longestTurn);
            if (_options.courses)
                courses.push(courseSum());
            for (const std::string& complaint : game.complaints)
                complain(complaint);
        }
        const double seconds = static_cast<double>(std::clock() - began) / CLOCKS_PER_SEC;

        Value line = Value::object({{"level", level},
                                    {"games", _options.games},
                                    {"won", outcomes[Outcome::Won]},
                                    {"lost", outcomes[Outcome::Lost]},
                                    {"stuck", outcomes[Outcome::Stuck]},
                                    {"turns", turns},
                                    {"shuffles", shuffles},
                                    {"dry", dry},
                                    {"turns_per_second", roundHalfUp(turns / seconds)},
                                    {"seconds", roundHalfUp(seconds * 1000) / 1000}});
        if (_options.habits.persistent)
            line.set("continued", continued).set("rescued", rescued);
        if (_options.details) {
            line.set("wins", wins);
            line.set("met", met);
            line.set("longest_turns", longestTurns);
        }
        if (_options.courses)
            line.set("courses", courses);
        std::cout << writeJson(line) << std::endl;
    }

    Options _options;
    int _level = 0;
    std::uint64_t _seed = 0;
    bool _sound = true;
    std::map<std::string, int> _logged;
};

} // namespace

int main(int count, char** arguments) {
    if (count > 1 && std::string_view(arguments[1]) == "journey")
        return journeyCommand({arguments + 2, arguments + count});
    if (count > 1 && std::string_view(arguments[1]) == "monkey")
        return monkeyCommand({arguments + 2, arguments + count});

    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0) {
        std::cout << USAGE;
        return 0;
    }
    Options options;
    try {
        options = parse(words);
    } catch (const std::logic_error&) {
        std::cerr << USAGE;
        return 2;
    }

    Session session(std::move(options));
    bool sound = false;
    run({.backend = Backend::Null, .name = "mirels-potions-robot", .dataDir = DATA_FOLDER}, [&] {
        try {
            sound = session.run();
        } catch (const std::exception& error) {
            std::cerr << error.what() << '\n';
        }
    });
    return sound ? 0 : 1;
}
