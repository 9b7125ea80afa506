#pragma once

#include "match3/play/Task.h"

namespace game {

class Gun;

/// Holds the turn while the shot of a gun dies away, then gives the gun another colour.
class TaskGunChangeColor : public Task {
public:
    explicit TaskGunChangeColor(Gun* gun) : _gun(gun) {}

    void start() override;
    void finish() override;
    void destroy() override { _gun = nullptr; }

private:
    Gun* _gun;
};

} // namespace game
