#pragma once

#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/io/Files.h"
#include "engine/text/TextField.h"
#include "kit/Gestures.h"
#include "kit/Player.h"
#include "kit/ScreenTest.h"
#include "maps/common/MapLevel.h"
#include "maps/mirel/MirelWorldMap.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "showroom/LogWatch.h"
#include "showroom/Showroom.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/root/BackLoading.h"

#include <gmock/gmock.h>

namespace game {

/// The whole program on Mirel's real map. An error in the log fails the test unless it takes it.
class MapTest : public kit::ScreenTest {
protected:
    using ScreenTest::ScreenTest;

    void TearDown() override { EXPECT_THAT(log->takeFaults(), testing::IsEmpty()); }

    /// Of Mirel's world, known before the start.
    static int lastLevel() {
        return LocationList::LEVELS_OFFSET +
               kit::shippedConfig("locations_int")["data"]["mirelworld_max_level"].toInt();
    }

    /// The levels before that one are won, with one to three stars. The start windows are dismissed.
    void arriveAt(int level, Value user = Value::object()) {
        ASSERT_TRUE(start({.user = user.set("mirel_level", level).set("isSplashShowed", true)}));
        for (int won = 1001; won < level; ++won)
            UserLevels::addLevelWin(won, 100, won % 3 + 1);
        ASSERT_TRUE(kit::stepToFirstScreen());
        step(1000);
        dismissDialogs();
    }

    static void dismissDialogs() {
        while (DialogManager::isDialogs()) {
            DialogManager::clearQueue();
            DialogManager::hideDialog(DialogManager::currentDialog(), true);
        }
        Showroom::settle();
    }

    static void rebuildMap() {
        Display::switchScreen(MIRELWORLD_SCREEN);
        ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
        step(1000);
    }

    /// Upwards for a positive way, in steps that count.
    static void scroll(double way, double step = 50) {
        const double from = way > 0 ? 400 : 1500;
        for (double left = std::abs(way); left > 0; left -= 1000) {
            kit::press({540, from});
            for (double moved = step; moved <= std::min(left, 1000.0); moved += step)
                kit::moveTo({540, from + std::copysign(moved, way)});
            kit::release();
            stepUntil([] { return !BackLoading::checkBackLoading(); }, 10'000);
        }
    }

    /// Of two fingers, the first to come or the second there, one moves to and fro while the other rests.
    static void pinchOn(kit::Spot spot) {
        for (const int there : {1, 2})
            for (const int moving : {1, 2})
                for (const int first : {1, 2}) {
                    const auto placeOf = [&](int finger) { return finger == there ? spot.point : Point{540, 1500}; };
                    for (const int finger : {1, 2}) {
                        input().down(finger, placeOf(finger).x, placeOf(finger).y);
                        stepFrames(1);
                    }
                    for (const double way : {-50, 0}) {
                        input().move(moving, placeOf(moving).x, placeOf(moving).y + way);
                        stepFrames(1);
                    }
                    for (const int finger : {first, 3 - first}) {
                        input().up(finger);
                        stepFrames(1);
                    }
                    step(1000);
                }
    }

    /// Whether a touch in the middle of the node would get to Mirel's map, which lies behind the HUD.
    static bool isMapTouchedAt(const char* path) { return map().contains(stage().targetAt(kit::Spot(path).point)); }

    static MirelWorldMap& map() { return dynamic_cast<MirelWorldMap&>(*Display::mirelWorld()); }
    /// None while it is off the screen.
    static MapLevel* button(int level) { return dynamic_cast<MapLevel*>(kit::findNode(std::to_string(level), &map())); }
    static Point onScreen(const MapLevel* button) { return map().toGlobal(button->position()); }
    static DialogId openDialog() { return DialogManager::currentDialogClass(); }

    Ref<LogWatch> log = make<LogWatch>();
};

} // namespace game
