#pragma once

#include "match3/board/covers/CellEffect.h"

namespace game {

/// Fog hides and freezes the element under it until one hit clears it.
class CellFogEffect : public CellEffect {
public:
    static constexpr const char* IMAGE_NAME = "Fog";
    /// How long it takes to clear, and to spread.
    static constexpr double FADE_SECONDS = 2.0 / 3;

    /// Fog that comes during play is heard.
    explicit CellFogEffect(bool appearSound = false) : _appearSound(appearSound) {}
    void made() override;

    bool wantDie() const { return _dying; }
    void damage(int boosterId = NO_BOOSTER);

private:
    void playClearing() const;

    bool _appearSound;
    bool _dying = false;
    Ref<DisplayObject> _look;
};

} // namespace game
