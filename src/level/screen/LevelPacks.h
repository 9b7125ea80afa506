#pragma once

#include "assets/AssetManagerZip.h"

#include <functional>

namespace game {

class LevelParams;

/// The art of the running level, which the asset registry searches for as long as this lives. It comes in two parts:
/// what the board needs, and then, while the level runs, the banners of its end.
class LevelPacks : public Object {
public:
    void load(const LevelParams& level, std::function<void()> onFirstPart);
    void dispose() override;

private:
    void takeSecondPart();

    Ref<AssetManagerZip> _first;
    Ref<AssetManagerZip> _second;
};

} // namespace game
