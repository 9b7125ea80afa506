// A session as a player has it: the whole program in a real window and in real time, from the start through both maps,
// dialogs and a level. It tells how far apart the frames come, so it shows whatever holds the loop. It needs a display;
// xvfb-run gives one.

#include "Measuring.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/play/TaskManager.h"
#include "match3/search/Suggest.h"
#include "match3/turn/FruitGame.h"
#include "shell/Display.h"
#include "standin/Finger.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <cstdio>

using namespace game;
using namespace bench;

namespace {

constexpr int LEVEL = 1042;
constexpr int MAX_FRAMES = 3600;

struct Scene {
    const char* name; ///< none for what only leads to the next
    std::function<void()> begin;
    std::function<bool(int frame)> isOver;
};

std::function<bool(int)> frames(int count) {
    return [count](int frame) { return frame == count; };
}

bool mapIsReady(int) {
    return Display::isMapReady() && !screenState().changingScreen && !Display::menuPanel();
}

bool playSome(int frame) {
    const FruitGame& level = *FruitGame::instance();
    const Task* task = level.taskManager()->currentTask();
    if (task && task->role() == Task::Role::PlayerWait && frame % 10 == 0) {
        const Suggest::Move move = Suggest::allMoves(*level.field()).back();
        Finger::drag(move.first, move.second);
    }
    return frame == 600;
}

Scene opening(const char* name, DialogRequest request) {
    return {name, [request] { DialogManager::showDialog(request); }, frames(90)};
}

std::vector<Scene> session() {
    const Scene pause{nullptr, dismissDialogs, frames(120)};
    return {
        {"start, to the map", {}, mapIsReady},
        pause,
        pause,
        {"Mirel's map at rest", {}, frames(300)},
        {"Mirel's map, dragged", {}, dragMap},
        pause,
        opening("start dialog opens", Dialogs::PopupLevelStart({.id = LEVEL})),
        pause,
        opening("booster shop opens", Dialogs::PopupShop({})),
        pause,
        {"into a level", [] { Display::startLevel(LEVEL); },
         [](int) { return Display::screenGame() && !screenState().changingScreen; }},
        {"the level begins", {}, frames(300)},
        {"the level at rest", {}, frames(300)},
        {"the level, played", {}, playSome},
        {"back to the map", Display::leaveLevel, mapIsReady},
        pause,
        {"to the first world", [] { Display::switchScreen(MAIN_SCREEN); }, mapIsReady},
        pause,
        pause,
        {"a dialog over its map", {}, frames(300)}, // the next level's: it opens by itself
        pause,
        {"its map at rest", {}, frames(300)},
        {"its map, dragged", {}, dragMap},
    };
}

class Session : public Object {
protected:
    void made() override {
        holdSelf(true);
        std::puts(
            "| scene | seconds | frames | ms apart: med 99% max | late | loop ms: med 99% max | % of a core | MB |");
        app().on(App::FRAME, this, [this] { onFrame(); });
    }

private:
    static constexpr double LATE_MS = 25; ///< a frame has been missed

    void onFrame() {
        const double now = ms(CLOCK_MONOTONIC);
        _gaps.push_back(now - std::exchange(_lastMs, now));
        const double work = ms(CLOCK_THREAD_CPUTIME_ID);
        _work.push_back(work - std::exchange(_lastWorkMs, work));
        const int frame = static_cast<int>(_gaps.size()) - 1;
        if (frame < MAX_FRAMES && !_scenes[_scene].isOver(frame))
            return;
        if (_scenes[_scene].name)
            print(_scenes[_scene].name);
        if (++_scene == _scenes.size()) {
            dispose();
            return app().exit();
        }
        _gaps.clear();
        _work.clear();
        _beganMs = now;
        _beganCpuMs = ms(CLOCK_PROCESS_CPUTIME_ID);
        if (_scenes[_scene].begin)
            _scenes[_scene].begin();
    }

    void print(const char* name) const {
        const double lasted = _lastMs - _beganMs;
        std::printf("| %-21s | %5.2f | %4zu | %5.1f %5.1f %5.1f | %3td | %5.1f %5.1f %5.1f | %3.0f | %4ld |\n", name,
                    lasted / 1000, _gaps.size(), percentile(_gaps, 0.5), percentile(_gaps, 0.99), percentile(_gaps, 1),
                    std::ranges::count_if(_gaps, [](double gap) { return gap > LATE_MS; }), percentile(_work, 0.5),
                    percentile(_work, 0.99), percentile(_work, 1),
                    100 * (ms(CLOCK_PROCESS_CPUTIME_ID) - _beganCpuMs) / lasted, peakMegabytes());
    }

    std::vector<Scene> _scenes = session();
    std::size_t _scene = 0;
    std::vector<double> _gaps;
    std::vector<double> _work; ///< processor time of the loop's thread, which other programs do not change
    double _lastWorkMs = ms(CLOCK_THREAD_CPUTIME_ID);
    double _beganMs = ms(CLOCK_MONOTONIC);
    double _beganCpuMs = ms(CLOCK_PROCESS_CPUTIME_ID);
    double _lastMs = _beganMs;
};

} // namespace

int main() {
    const kit::TemporaryFolder storage;
    std::optional<kit::Servers> servers;
    return run({.dataDir = DATA_FOLDER, .storageDir = storage.path()}, [&servers] {
        make<Session>();
        kit::launchGame(servers.emplace(), regularPlayer());
    });
}
