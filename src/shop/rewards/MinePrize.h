#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <vector>

namespace game {

/// The resources of the sectors that a spin of a mine's wheel has won, and the ways to show them off.
class MinePrize {
public:
    MinePrize() = default;
    /// By id, one for each sector.
    explicit MinePrize(std::vector<int> resources) : _resources(std::move(resources)) {}

    void report(const std::string& statName) const;
    /// Puts them into the slots of the prize panel, as a row in its middle.
    void fillSlots(Sprite& panel) const;
    /// On the player's wall.
    void post(const std::string& mineName, const std::string& statName) const;
    /// Their counts rise from the middle of the screen and fade, whatever becomes of the dialog. Without any picture
    /// nothing happens, and there is no call.
    void playCollectAnimation(std::function<void()> onEnd = {}, Object* owner = nullptr) const;

private:
    std::vector<int> _resources;
};

} // namespace game
