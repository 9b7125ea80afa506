#pragma once

#include "match3/play/Task.h"

#include <vector>

namespace game {

class Fruit;
struct Combination;

/// The match search of the cascade. It queues one removal for each match on the board and then a fall, which searches
/// again, until no match is left.
class TaskFindAllCombinations : public Task {
public:
    /// A special piece appears under the first of the elements just `moved` that is part of its match.
    explicit TaskFindAllCombinations(std::vector<Fruit*> moved = {}) : _moved(std::move(moved)) {}

    void start() override;

private:
    void placeSpecialPiece(Combination& match) const;

    std::vector<Fruit*> _moved;
};

} // namespace game
