#pragma once

#include "match3/effects/CellEffect.h"

namespace game {

/// Fog hides and freezes the element under it until one hit clears it.
class CellFogEffect : public CellEffect {
public:
    static constexpr const char* IMAGE_NAME = "Fog";

    /// Fog that comes during play is heard.
    explicit CellFogEffect(bool appearSound = false) : _appearSound(appearSound) {}
    void made() override;

    bool wantDie() const { return _dying; }
    void damage(int boosterId = NO_BOOSTER);

private:
    bool _appearSound;
    bool _dying = false;
};

} // namespace game
