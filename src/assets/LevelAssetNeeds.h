#pragma once

#include <string>
#include <vector>

namespace game {

// The art of a kind of element, where it lies outside the packs that every level loads.
enum class ElementArt {
    Grid,
    WitchGun,
    Bee,
    Clouds,
    Beehive,
    Amulet,
    Fog,
    Bombs,
    Frogs,
    Flowers,
    Ball,
    Chest,
    Spirit,
    Jewel,
    Voodoo
};

// What a level can show, as far as that decides which packs it loads.
struct LevelAssetNeeds {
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

    // Of its pieces, cells and goals and of what the boss and the witch guns place, in this order. Repeats do no harm.
    std::vector<ElementArt> elements;
};

// The names of the packs that such a level loads, each once.
std::vector<std::string> packsOf(const LevelAssetNeeds& level);

} // namespace game
