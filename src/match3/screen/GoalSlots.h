#pragma once

#include "rules/Shape.h"

#include <vector>

namespace game {

/// Which goal is shown in which slot of the goals panel, and which slot an element flies to. Combination goals come
/// first; each goal takes its slot when it is first drawn.
class GoalSlots {
public:
    static constexpr int MAX_INGRID_COUNT = 4;

    struct Goal {
        int type = 0;              ///< for a combination its colour, or none
        Shape shape = Shape::None; ///< none: a goal of elements
        int count = 0;
        int need = 0;
        bool met = false;
    };

    /// None for a goal that needs nothing, or finds no slot free.
    Goal* show(int type, Shape shape, int count, int need);
    Goal* find(int type, Shape shape);
    void clearMarks();

    /// In slot order.
    const std::vector<Goal>& goals() const { return _goals; }
    const std::vector<int>& fruitTypeList() const { return _types; }
    /// Among the goals of elements, from 0; -1 when none takes that type.
    int getContainerIndex(int type, int gradation) const;
    /// From 1.
    int numberOf(const Goal& goal) const { return static_cast<int>(&goal - _goals.data()) + 1; }
    int combinationCount() const { return static_cast<int>(_goals.size() - _types.size()); }

private:
    std::vector<Goal> _goals;
    std::vector<int> _types;
};

} // namespace game
