#include "showroom/OpenLevel.h"

#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "level/screen/ScreenGame.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelParams.h"
#include "ui/root/Root3d.h"

namespace game::Showroom {

ScreenGame& openLevel(int number, std::string_view changes) {
    Value entry = LevelParams::levelFile()[std::to_string(number)], changed = parseJson(changes);
    for (const auto& [key, value] : changed.entries())
        entry.set(key, value);
    const auto screen = make<ScreenGame>(
        LevelParams::getLevelById(number), [] {}, [] {});
    Root3d::instance().addAt(screen, 0);
    stepUntil([&] { return screen->ready() && screen->isActive(); }, 10'000);
    return *screen;
}

void closeLevel() {
    FruitGame::instance()->panel()->view().dispose();
    input().hover(0, 0); // the mouse holds what it rests on
}

} // namespace game::Showroom
