#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game {

// What a level can show, as far as that decides which packs it loads.
struct LevelAssetNeeds {
    /// Of a level that has all there is: for tools that load once and then play many levels.
    static LevelAssetNeeds everything();

    bool domino = false;
    bool boss = false;
    bool doors = false; // it has a map of doors, even one without a door
    bool ices = false;  // it has a map of ice, even one without ice
    bool fogs = false;  // at least one cell is fogged
    bool bombs = false; // bombs fall in
    bool frogs = false; // frogs fall in
    bool puzzles = false;
    bool maple = false;
    bool coloredClouds = false;
    bool butterflies = false;

    // The packs of the kinds among its pieces, cells and goals and among what the boss and the witch guns place, in
    // this order. Repeats do no harm.
    std::vector<std::string_view> elementPacks;
};

// The names of the packs that such a level loads, each once.
std::vector<std::string> packsOf(const LevelAssetNeeds& level);

} // namespace game
