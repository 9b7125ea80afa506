#pragma once

#include "core/Prelude.h"
#include "engine/base/Random.h"
#include "engine/formats/Value.h"
#include "rules/Slot.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// A level that no designer would make: a few kinds of elements, effects and spawns, rooms of doors and platforms,
/// thrown onto one board in five colours, with any goals and of any type. Every entry is well formed by itself; what is
/// tried is how they get on with each other. The same number gives the same level.
class MixedLevel {
public:
    explicit MixedLevel(int number);

    Value entry() const;
    /// As a text board.
    std::string drawing() const;

private:
    using Words = std::vector<std::string>;

    // The steps, in their order.
    void layGround();
    void addPlatform();
    void addRoom();
    void scatterElements();
    void scatterMarks();
    void chooseRules();

    void place(std::string word, Slot slot);
    bool cover(Slot corner, int width);
    Value settingsOf(const std::string& word, Slot slot);
    Value roadFrom(Slot start);
    void mark(Slot slot, const std::string& word);
    void list(const char* key, Slot slot, Value settings);

    // Chance.
    bool chance(double share) { return _random.next() < share; }
    int between(int least, int most) { return least + static_cast<int>(_random.next() * (most - least + 1)); }
    /// Up to `most` of the words of a list, perhaps the same twice.
    Words someOf(std::string_view words, int least, int most);
    std::string oneOf(std::string_view words) { return someOf(words, 1, 1).front(); }
    Slot anySlot() { return Slot(between(0, _width - 1), between(0, _height - 1)); }
    std::string anyColor() { return std::to_string(between(1, COLORS)); }

    static constexpr int COLORS = 5;

    RandomSource _random;
    int _width, _height;
    SlotMap<std::string> _elements, _marks;
    Value _rules = Value::object();
};

} // namespace game
