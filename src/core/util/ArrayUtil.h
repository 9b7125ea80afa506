#pragma once

#include "core/util/Utils.h"

#include <algorithm>

namespace game {

struct ArrayUtil {
    /// Each pass swaps two random items as often as the list has items. The orders do not all have the same chance;
    /// `Utils::shuffleArray` gives that.
    template <class List>
    static void shuffle(List& list, int passes = 1) {
        const int count = static_cast<int>(list.size());
        for (int swaps = passes * count; swaps > 0; --swaps) {
            const int first = Utils::randRange(0, count - 1);
            const int second = Utils::randRange(0, count - 1);
            std::iter_swap(list.begin() + first, list.begin() + second);
        }
    }
};

} // namespace game
