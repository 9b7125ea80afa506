#pragma once

#include "kit/GameTest.h"
#include "level/screen/ScreenGame.h"
#include "match3/turn/FruitGame.h"

#include <map>

namespace kit {

/// The fixture of a test that plays on the real level screen, in the whole program:
///
///     begin({.boosters = {{BOOSTER_FIREBALL, 1}}});
///     play(1007);
///     tap("ItemBooster1");
///
/// Mirel's map is blank, so that it opens nothing by itself.
class ScreenTest : public GameTest {
protected:
    /// The level of a drawing: behind the player, so it has no tutorial.
    static constexpr int DRAWN = 1013;

    struct Player {
        int mirelLevel = 1020;
        int coins = 100;
        std::map<int, int> boosters; ///< counts by id
    };

    using GameTest::GameTest;

    // Starting.
    /// To the map.
    void begin(const Player& who);
    /// Takes a life, and runs until the board waits for a move.
    void play(int level);
    /// A text drawing; see TextBoard.h.
    void play(std::string_view drawing, std::string_view extraJson = "{}", int level = DRAWN);

    // Playing. Each returns when the board waits, a dialog has slid in, or the map is back.
    void swap(game::Slot from, game::Slot to);
    /// The one that helps the goals most; or the aim that a super waits for; or what the tutorial shows.
    void makeMove();
    void settle();

    // Looking.
    static bool inLevel();
    static game::ScreenGame& screen();
    static game::FruitGame& game() { return *screen().fruitGame(); }
    /// Of the text field at a path of Gestures.h.
    static std::string textOf(std::string_view path);
    static bool seen(std::string_view path);
};

} // namespace kit
