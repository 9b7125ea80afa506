#pragma once

#include "match3/elements/clouds/AbstractCloud.h"

namespace game {

/// A cloud of one life that yields to any hit on its cell, but only to the matches of its own colour.
class ColoredCloud : public AbstractCloud {
public:
    static constexpr const char* DEFAULT_ICON = "cloud_colour";

    explicit ColoredCloud(int code) : AbstractCloud(COLORED_CLOUD), _cloudColor(code % COLORED_CLOUD) {}

    /// The colour that clears it. As an element it has none, so supers do not take it for a piece of theirs.
    int cloudColor() const { return _cloudColor; }
    void damage(const Hit& hit) override;
    void burnNearCombination(int color, const std::vector<Cell*>& cells) override;

private:
    std::string imageName() const override;
    Ref<Sprite> createBurst() const override;

    const int _cloudColor;
};

} // namespace game
