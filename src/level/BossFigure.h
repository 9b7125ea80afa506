#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <string>

namespace game {

/// The boss above the board: it idles according to its health, flinches at a hit and winds up for its strikes.
class BossFigure : public Sprite {
public:
    /// In percent; also ends a flinch or an attack of a game that is over.
    void reset(int health);
    void setHealth(int health);
    /// Nothing while it flinches or attacks already.
    void flinch();
    /// Cuts a flinch short.
    void attack(std::function<void()> onDone);

private:
    void idle();
    void show(const std::string& state, std::function<void()> onDone = {});

    std::string _state;
    int _health = 100;
    bool _busy = false;
};

} // namespace game
