#include "kit/LevelTest.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/display/Stage.h"
#include "engine/time/Run.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/host/LevelHost.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/TaskLog.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "rules/LevelParams.h"
#include "standin/Finger.h"

#include <sstream>

namespace kit {

using namespace game;

namespace {

constexpr int ABOVE_THE_CYCLE = 10;
constexpr double BOOSTER_STEP_MS = 2000; ///< for the tornado to lift its first piece

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream{std::string(text)};
    for (std::string part; std::getline(stream, part, separator);)
        parts.push_back(part);
    return parts;
}

} // namespace

LevelTest::LevelTest(Config config) : EngineTest(std::move(config)) {
    Log::setEnabled(false);
    const auto note = [this](Printables words) {
        const std::string& line = _complaints.emplace_back(joined(words));
        if (line.starts_with("[TaskManager]:: task") && !expectTaskErrors)
            ADD_FAILURE() << line;
    };
    Log::setWarnLog(note);
    Log::setErrorLog(note);
    DimensionManager::init();
    installStandIns();
    taskLog().recording = true;
}

LevelTest::~LevelTest() {
    leave();
    Log::setWarnLog({});
    Log::setErrorLog({});
}

void LevelTest::start(std::string_view drawing, std::string_view extraJson) {
    leave();
    LevelParams::setLevelFile(Value::object({{std::to_string(LEVEL), levelEntry(drawing, extraJson)}}));
    _screen = make<StandInScreen>();
    stage().add(_screen);
    _screen->start(LevelParams::getLevelById(LEVEL));
}

void LevelTest::play(std::string_view drawing, std::string_view extraJson) {
    start(drawing, extraJson);
    settle();
    takeTasks();
}

void LevelTest::leave() {
    if (!_screen)
        return;
    discard(_screen);
    levelHost().dialogs = make<StandInDialogs>();
    _endingsSeen = saves().endings.size();
}

std::string LevelTest::withSpareMove(std::string_view drawing) {
    std::vector<std::string> rows = split(tidy(drawing), '\n');
    rows.resize(FIELD_MAX_SIZE);
    const auto finishRow = [&rows](int y, std::size_t column, const char* words) {
        for (std::size_t used = split(rows[y], ' ').size(); used < column; ++used)
            rows[y] += " #";
        rows[y] += words;
    };
    finishRow(7, 8, " v");
    finishRow(8, 6, " v v w");
    std::string text;
    for (const std::string& row : rows)
        text += (row.empty() ? "#" : row) + "\n";
    return text;
}

void LevelTest::swap(Slot from, Slot to) {
    Finger::drag(from, to);
    settle();
}

void LevelTest::tap(Slot slot) {
    Finger::tap(slot);
    settle();
}

void LevelTest::useBooster(int boosterId, const std::vector<Slot>& targets) {
    player().stock[boosterId] = std::max(1, player().stock[boosterId]);
    screen().boosters().press(boosterId);
    settle();
    for (const Slot target : targets) {
        tap(target);
        screen().boosters().onBoosterApplyHandler();
        if (screen().boosters().isPanelApplyVisible())
            step(BOOSTER_STEP_MS);
    }
    settle();
}

void LevelTest::hit(Slot slot, int initiatorType, int boosterId) {
    run(make<TaskRemoveOne>(field().getCellAt(slot), Shape::None, initiatorType, boosterId));
}

void LevelTest::run(Ref<Task> task) {
    game().taskManager()->addUrgentTask(std::move(task), ABOVE_THE_CYCLE);
    game().skipStep();
    settle();
}

bool LevelTest::waits() const {
    if (!game().taskManager() || dialogs().open() != StandInDialogs::Open::None ||
        saves().endings.size() > _endingsSeen)
        return true;
    const Task* task = game().taskManager()->currentTask();
    if (!task || !task->isRun() || !task->canTerminate() || game().isGameWin())
        return false;
    return task->role() == Task::Role::PlayerWait ? !screen().boosters().areBoostersLocked()
                                                  : task->role() != Task::Role::Work;
}

void LevelTest::settle() {
    _endingsSeen = saves().endings.size();
    stepFrames(2);
    if (!stepUntil([this] { return waits(); }, TURN_LIMIT_MS))
        ADD_FAILURE() << "The turn does not end; " << game().taskManager()->toString() << "\n" << board();
}

void LevelTest::runUntil(std::string_view taskName) {
    if (!stepUntil([&] { return currentTask() == taskName; }, TURN_LIMIT_MS))
        ADD_FAILURE() << taskName << " does not come; " << game().taskManager()->toString();
}

std::string LevelTest::board(int rows) const {
    std::vector<std::string> lines = split(boardText(field()), '\n');
    lines.resize(std::min<std::size_t>(lines.size(), rows));
    std::string text;
    for (std::string& line : lines) {
        while (rows < FIELD_MAX_SIZE && line.ends_with(" #"))
            line.resize(line.size() - 2);
        text += line + "\n";
    }
    return tidy(text);
}

int LevelTest::collected(int goalType) const {
    return game().victoryCondition()->countID(goalType);
}

int LevelTest::left() const {
    return game().loseCondition()->left();
}

std::string LevelTest::currentTask() const {
    const Task* task = game().taskManager() ? game().taskManager()->currentTask() : nullptr;
    return task ? task->taskName() : "";
}

std::vector<std::string> LevelTest::takeTasks(bool withCycle) {
    std::vector<std::string> tasks;
    for (const TaskLog::Entry& entry : std::exchange(taskLog().started, {}))
        if (withCycle || entry.priority > 0)
            tasks.push_back(entry.name + "@" + std::to_string(entry.priority));
    return tasks;
}

int LevelTest::complaints(std::string_view text) const {
    return static_cast<int>(std::count_if(_complaints.begin(), _complaints.end(),
                                          [text](const std::string& line) { return line.find(text) != line.npos; }));
}

StandInPlayer& LevelTest::player() {
    return *levelHost().player.as<StandInPlayer>();
}

StandInSaves& LevelTest::saves() {
    return *levelHost().saves.as<StandInSaves>();
}

StandInDialogs& LevelTest::dialogs() {
    return *levelHost().dialogs.as<StandInDialogs>();
}

StandInTutorial& LevelTest::tutorial() {
    return *levelHost().tutorial.as<StandInTutorial>();
}

StandInShell& LevelTest::shell() {
    return *levelHost().shell.as<StandInShell>();
}

StandInStats& LevelTest::stats() {
    return *levelHost().stats.as<StandInStats>();
}

} // namespace kit
