#pragma once

#include "core/util/CryptInt.h"
#include "match3/play/LoseCondition.h"

namespace game {

/// A limit of moves.
class StepLose : public LoseCondition {
public:
    explicit StepLose(int moves) : _start(moves), _left(moves) {}

    int start() const override { return _start; }
    int left() const override { return _left.value(); }
    void setLeft(int left) override { _left.setValue(left); }
    void draw() override;

    void stepDone() override;
    void addSteps(int steps) override;

private:
    int _start;
    CryptInt _left;
};

} // namespace game
