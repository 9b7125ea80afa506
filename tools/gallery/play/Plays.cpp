/*
 * Builds the list of films for the gallery, where a `Play` can hold a drawn board, an action, a
 * length in seconds, the part of the screen to show and changes to the level. Helpers such as
 * `matchOf` and `lineOver` write a drawing together with the swap that suits it, and one function
 * per group appends its films to a shared vector. The actions are only stored here and run later,
 * so they keep their values by copy. A drawing smaller than the nine by nine board lies in its
 * middle, so a drawing and its slots must be changed together.
 */
#include "Play.h"

#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "player/model/UserBoosters.h"
#include "showroom/Showroom.h"
#include "standin/Finger.h"

namespace game {
namespace {

using enum Play::View;

// The letter stands for the piece in a drawing and the colour ends the name of the film. Beige is
// w, because b is blue.
constexpr std::pair<const char*, const char*> LETTERS[] = {{"r", "red"},   {"w", "beige"}, {"y", "yellow"},
                                                           {"g", "green"}, {"b", "blue"},  {"v", "violet"}};
// Slots are x, y and count from 0, so four cells lie on each side of this one.
constexpr Slot MIDDLE{4, 4};
constexpr double AIMING_MS = 700;

constexpr char NO_FLIGHTS[] = R"({"victory": {"106": 9}})";
constexpr char BOSS_LEVEL[] = R"({"gameType": "boss", "victory": {"3": 70, "5": 70}, "bossHitPoints": 70})";
constexpr char COMBINATIONS[] = R"({"gameType": "domino", "victory": {}, "victoryScore": 1000,
    "domino": {"combinations": [{"id": 5, "type": "match4_comb", "amount": 3}]}})";
// Here x and y count cells of the whole board, not of the drawing. The gun film draws five columns
// and three rows, which begin at 2, 3; its gun in the first column of the third row is therefore
// at 2, 5.
constexpr char GUN_TO_THE_RIGHT[] = R"({"elementsConfig": [{"id": 113, "x": 2, "y": 5, "1": 1, "rotationAngle": 90}]})";
constexpr char WITCH_TO_THE_RIGHT[] =
    R"({"elementsConfig": [{"id": 121, "x": 0, "y": 6, "106": 100, "rotationAngle": 45, "actPeriod": 1}]})";
// Goes with the drawing "still-obstacles" cell by cell: the hive is at 4, 0, the bee at 3, 1, the
// puzzle at 7, 0 and the two bombs at 0, 2 and 1, 2. The one filled list of `ballGround` is the
// sixth, for row 5, where the ball is drawn. Moving any of them in the drawing means moving it
// here too.
constexpr char OBSTACLES[] = R"({"ballGround": [[], [], [], [], [], [120, 13, 13, 13, 13]], "elementsConfig": [
    {"id": 122, "x": 4, "y": 0, "period": 2, "life": 3}, {"id": 116, "x": 3, "y": 1, "lifeCount": 2},
    {"id": 128, "x": 7, "y": 0, "view": 4, "fruits": {"1": {"4": 3}, "2": {"1": 12}, "3": {"5": 1}}},
    {"id": 71, "x": 0, "y": 2, "lifeCount": 6}, {"id": 73, "x": 1, "y": 2, "lifeCount": 15}]})";

// Drags nothing yet: the slots are copied into a function that makes the swap when it is called.
std::function<void()> swapping(Slot from, Slot to) {
    return [=] { Finger::drag(from, to); };
}

/// Three in the middle row, with this piece between the two others.
Play matchOf(std::string name, const std::string& piece, double seconds, Play::View view = Board,
             std::string changes = "{}") {
    // The first letter of the piece is its colour, whatever follows. For "bL" the drawing has b at
    // 5, 3 and the row b, bL, empty at 3 to 5, 4; the swap brings the upper b down to 5, 4 and
    // completes the three. For "r+ice1" the neighbours are plain r, so the ice is on the middle
    // cell alone.
    const std::string colour = piece.substr(0, 1);
    return {std::move(name),
            concat(". . ", colour, "\n", colour, " ", piece, " .\n. . ."),
            swapping({5, 3}, {5, 4}),
            seconds,
            view,
            std::move(changes)};
}

Play aimed(Play play, std::vector<Slot> aims) {
    play.aims = std::move(aims);
    return play;
}

/// Each cell is tapped and confirmed; the film begins with the last.
Play boosterOf(std::string name, int booster, std::vector<Slot> cells, double seconds, Play::View view = Board) {
    // The cells are copied because the vector passed in is gone by the time the film is played.
    const auto use = [booster, cells] {
        LevelScreen& screen = *FruitGame::instance()->panel();
        // Adds one first, so that the player owns the booster before its button is pressed.
        UserBoosters::addToBooster(booster, 1);
        screen.boosters().press(booster);
        for (const Slot& cell : cells) {
            // Compares addresses, so only the first element counts as first, even if a later cell
            // equals it. With the two cells of the tornado the waits are 700, 700, 1400 and 700
            // ms, so the last confirmation comes 3.5 seconds after the press.
            step(&cell == &cells.front() ? AIMING_MS : 2 * AIMING_MS);
            Finger::tap(cell);
            step(AIMING_MS);
            screen.boosters().onBoosterApplyHandler();
        }
    };
    return {std::move(name), "", use, seconds, view};
}

/// The player looks for a cell; the film begins with the tap.
Play aimOf(std::string name, int booster) {
    // Unlike `boosterOf`, this never calls `onBoosterApplyHandler`, so the film stays with the
    // aiming and the booster is not confirmed.
    const auto aim = [booster] {
        UserBoosters::addToBooster(booster, 1);
        FruitGame::instance()->panel()->boosters().press(booster);
        step(AIMING_MS);
        Finger::tap(MIDDLE);
    };
    return {std::move(name), "", aim, 1.8};
}

void addStills(std::vector<Play>& plays) {
    // The two lowest rows leave a move on the board: swapping 2, 7 with 2, 8 puts three r side by
    // side. The indentation is part of the raw string, so cells are told apart by the spaces
    // between them and not by their column in the text.
    plays.push_back({"still-pieces", R"(r- w| yL gT bS v2 r3 wTime yStamp
                                        y- g| bL vT rS w2 y3 gTime bStamp
                                        b- v| rL wT yS g2 b3 vTime rStamp
                                        w- y| gL bT vS r2 w3 yTime gStamp
                                        g- b| vL rT wS y2 g3 bTime vStamp
                                        v- r| wL yT gS b2 v3 rTime wStamp
                                        .  .  .  .  .  .  .  .     .
                                        .  .  r  .  .  .  .  .     .
                                        r  r  b  .  .  .  .  .     .)"});
    // No action and no length, but the whole screen. The numbers of lives, the periods and the
    // contents that a drawing cannot express come from `OBSTACLES`.
    plays.push_back({"still-obstacles",
                     R"(.+ice1 .+ice1 .+ice2 .+ice2 hive = . puzzle =
                        .+ice1 .+ice2 . bee = = comb = =
                        rBomb yBomb . gChest vChest . .+^<v .+^>v opener
                        flower4 g flower3 flower2 flower1 . .+_<v .+_>v switcher
                        butterfly3 butterfly2 butterfly1 g .+maple1 butterfly3+maple1 .+maple2 .+maple3 .
                        ball . .+platform . .+@ballExit .+tray .+^b .+^r .+^y
                        .+platform .+platform . .+chain1 .+chain2 cloud1 stone1 treasure1 .+fog
                        air water . fire . earth b gFrog b
                        .+@exit .+@exit . .+@exit . .+@exit . b .)",
                     {},
                     0,
                     Screen,
                     OBSTACLES});
}

void addMatches(std::vector<Play>& plays) {
    // Gives one film for each entry of `LETTERS`, from "match-red" to "match-violet".
    for (const auto& [letter, colour] : LETTERS)
        plays.push_back(matchOf(concat("match-", colour), letter, 0.9, Middle, NO_FLIGHTS));
    // Five columns begin at x = 2, so the lower row has r at 3, 4 and 6. The r from 5, 3 fills the
    // gap and makes four.
    plays.push_back({"match-four", ". . . r .\n. r r . r\n. . . . .", swapping({5, 3}, {5, 4}), 1.2});
    plays.push_back({"match-five", ". . b . .\nb b . b b\n. . . . .", swapping({4, 3}, MIDDLE), 1.5});
    // Five rows begin at y = 2. The v that moves from 3, 4 to the middle ends both a column, rows
    // 2 to 4, and a row, columns 4 to 6.
    plays.push_back(
        {"match-corner", ". . v . .\n. . v . .\n. v . v v\n. . . . .\n. . . . .", swapping({3, 4}, MIDDLE), 1.2});
    // The y comes down from 4, 3 into the middle, where it joins columns 3 to 5 with rows 4 to 6.
    plays.push_back(
        {"match-tee", ". . . . .\n. . y . .\n. y . y .\n. . y . .\n. . y . .", swapping({4, 3}, MIDDLE), 1.2});
    plays.push_back(matchOf("goal-green", "g", 1.5, Screen, R"({"victory": {"4": 99}})"));
    plays.push_back(matchOf("goal-ice", "r+ice1", 3.6, Screen, R"({"victory": {"112": 2}})"));
    plays.push_back(matchOf("goal-beige", "wT", 1.5, Screen, R"({"victory": {"2": 99, "3": 99, "5": 99}})"));
}

void addSpecialPieces(std::vector<Play>& plays) {
    plays.push_back(matchOf("piece-row", "r-", 1.3));
    plays.push_back(matchOf("piece-column", "y|", 1.3));
    plays.push_back(matchOf("piece-cross", "bL", 1.5));
    plays.push_back(matchOf("piece-bomb", "vT", 1.3));
    plays.push_back(matchOf("super-red", "rS", 3, Board, R"({"victory": {"5": 99}})"));
    plays.push_back(matchOf("super-beige", "wS", 1.8, Screen, R"({"victory": {"2": 8}})"));
    plays.push_back(matchOf("super-beige-combinations", "wS", 1.8, Screen, COMBINATIONS));
    plays.push_back(matchOf("super-yellow", "yS", 2.6));
    // These two name their target cells in advance. "aim-green" and "aim-blue" below use the same
    // boards and swaps with `aims` left as it is, and are shorter.
    plays.push_back(aimed(matchOf("super-green", "gS", 4), {{5, 5}}));
    plays.push_back(aimed(matchOf("super-blue", "bS", 4.2), {{2, 2}, {7, 3}, {3, 7}}));
    plays.push_back(matchOf("aim-green", "gS", 2.5));
    plays.push_back(matchOf("aim-blue", "bS", 2.5));
    plays.push_back(matchOf("super-violet", "vS", 3.5));
    // A single row of three cells lies at y = 4, so rS is in the middle and bS at 5, 4. The two
    // are swapped with each other, and no third piece of a colour is needed in the drawing.
    plays.push_back({"super-pair", ". rS bS", swapping(MIDDLE, {5, 4}), 3});
}

void addBoosters(std::vector<Play>& plays) {
    // The first entry has to spell out `std::pair`: the element type is deduced from it, and the
    // other braces are converted to that type.
    for (const auto& [name, booster] : {std::pair{"aim-fireball", BOOSTER_FIREBALL},
                                        {"aim-frost", BOOSTER_FROZEN},
                                        {"aim-lightning", BOOSTER_LIGHTING},
                                        {"aim-tornado", BOOSTER_TORNADO}})
        plays.push_back(aimOf(name, booster));
    plays.push_back(boosterOf("booster-fireball", BOOSTER_FIREBALL, {MIDDLE}, 1.5, Middle));
    plays.push_back(boosterOf("booster-frost", BOOSTER_FROZEN, {MIDDLE}, 2.2));
    plays.push_back(boosterOf("booster-lightning", BOOSTER_LIGHTING, {MIDDLE}, 3.5));
    plays.push_back(boosterOf("booster-tornado", BOOSTER_TORNADO, {{2, 3}, {6, 5}}, 3.5));
}

/// A line piece hits all that stands in its row.
Play lineOver(std::string name, const std::string& left, const std::string& right, double seconds,
              Play::View view = Board, std::string goals = NO_FLIGHTS) {
    // Both `left` and `right` must hold exactly three cells, so that r, r- and the gap fall on 3
    // to 5 of the nine columns. Two rows begin at y = 3, so the r at 5, 3 drops into the gap at 5,
    // 4 and the line piece goes off along row 4.
    const std::string drawing = concat(". . . . . r . . .\n", left, " r r- . ", right);
    return {std::move(name), drawing, swapping({5, 3}, {5, 4}), seconds, view, std::move(goals)};
}

void addObstacles(std::vector<Play>& plays) {
    plays.push_back(lineOver("hit-covers", "cloud1 stone1 g+chain1", "b+maple3 y+ice2 g+fog", 1.8));
    plays.push_back(lineOver("hit-garden", "flower1 butterfly1 gCloud", "comb gBomb gChest", 2.4));
    plays.push_back(lineOver("hit-treasures", "treasure1 amulet2 gFrog", "gSpirit doll stone2", 1.8));
    // The r from 4, 3 lands between r and rBomb, so the bomb is the third red piece of the match.
    // It stands at 5, 4, the cell that `elementsConfig` names.
    plays.push_back({"hit-neighbours", R"(. . hive . r . . . .
                                         . . = r . rBomb opener . .
                                         . . .+^r comb .+^r cloud2 . . .)",
                     swapping({4, 3}, MIDDLE), 3, Board,
                     R"({"victory": {"106": 9}, "elementsConfig": [{"id": 71, "x": 5, "y": 4, "lifeCount": 6}]})"});
    // Four rows begin at y = 2, one higher than with three, so this swap goes from row 2 to row 3.
    // The completed row ends at 5, 3, beside the opener at 6, 3 that `elementsConfig` sets up.
    plays.push_back({"doors-open", R"(. . . . r . . . .
                                      . . . r . r opener . .
                                      . .+^<r .+^r .+^>r . . . . .
                                      . .+_<r .+_r .+_>r . . . . .)",
                     swapping({4, 2}, {4, 3}), 3.5, Board,
                     R"({"victory": {"106": 9}, "elementsConfig": [{"id": 119, "x": 6, "y": 3, "1": 1}]})"});
    // Naming goals replaces the default `NO_FLIGHTS`, and the whole screen is shown with them.
    plays.push_back(lineOver("goal-treasures", "treasure1 amulet2 gFrog", "gStamp doll gSpirit", 3, Screen,
                             R"({"victory": {"190": 3, "80": 3, "123": 3, "200": 3}})"));
    plays.push_back(lineOver("goal-garden", "flower1 butterfly1 b+maple1", "bBomb comb b+maple2", 3, Screen,
                             R"({"victory": {"140": 3, "170": 3, "150": 3, "70": 3}})"));
}

void addOpponents(std::vector<Play>& plays) {
    plays.push_back(
        {"gun", ". . r . .\nr r . . .\ngun . . . .", swapping({4, 3}, MIDDLE), 2.5, Board, GUN_TO_THE_RIGHT});
    // With nine columns nothing is shifted sideways, but five rows begin at y = 2. The witch in
    // the last of them is thus at 0, 6, as `WITCH_TO_THE_RIGHT` has it.
    plays.push_back({"witch-gun", R"(. . r . . . . . .
                                    r r . . . . . . .
                                    . . . . . . . . .
                                    . . . . . . . . .
                                    witch . . . . . . . .)",
                     swapping({2, 2}, {2, 3}), 3.5, Board, WITCH_TO_THE_RIGHT});
    plays.push_back({"frog-escapes", R"(. . . . . . gFrog . .
        . . . . . . . . .
        . . r . . . . . .
        r r . . . . . . .
        . . . . . . . . .
        . . . . . . . . .
        . . . . . . . . .
        . . . . . . . . .
        . . . . . . . . .)",
                     swapping({2, 2}, {2, 3}), 6, Screen, R"({"victory": {"80": 3}})"});
    plays.push_back(matchOf("boss", "r", 4, Screen, BOSS_LEVEL));
    plays.push_back(matchOf("boss-hurt", "y", 2.4, Screen, BOSS_LEVEL));
    plays.push_back(matchOf("boss-beige", "wS", 3, Screen, BOSS_LEVEL));
    // Both banner films make the same swap for the same goal. What sets them apart is the limit of
    // moves: three are left over here, none in "banner-win".
    plays.push_back(matchOf("banner-bonus", "r", 3, Screen, R"({"victory": {"1": 3}, "moveLimit": 4})"));
    plays.push_back(matchOf("banner-win", "r", 5.7, Screen, R"({"victory": {"1": 3}, "moveLimit": 1})"));
}

} // namespace

std::vector<Play> allPlays() {
    std::vector<Play> plays;
    // The order of this list is the order of the films in the result. All these functions need the
    // same signature, or the list has no common type.
    for (const auto add : {addStills, addMatches, addSpecialPieces, addBoosters, addObstacles, addOpponents})
        add(plays);
    return plays;
}

} // namespace game
