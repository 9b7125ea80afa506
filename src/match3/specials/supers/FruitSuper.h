#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

/// The piece that five in a row earn. Beige, red, violet and yellow ones carry a task that runs when they are removed.
/// Blue and green ones survive a hit: they are parked until the cascade is over, let the player aim, and only then die.
/// Two supers that are swapped act as a pair, without their own effects.
class FruitSuper : public Fruit {
public:
    explicit FruitSuper(int color);

    // What it may do.
    bool canMatch() const override;
    bool hasActivation() const override { return !_activated; }
    bool canActivatePairWith(const Fruit& other) const override { return other.isSuperFruit(); }
    void setMatchedSS() override { _matchedSS = true; }
    void damage(const Hit& hit) override;

    // The aim of a blue or green one.
    bool canActivateSuper() const { return isOneOf(color(), COLOR_BLUE, COLOR_GREEN); }
    /// It has been hit and parked; this holds while it aims, too.
    bool wantDiePost() const { return _wantDiePost; }
    void activateSuper() override;
    bool superActivated() const { return _activated; }
    void deactivateSuper();
    void setWantDie() { _wantDie = true; }
    /// Its glow pulses and turns.
    void playActiveAnimation();

private:
    void initRemovers();
    bool isParked() const;
    void park();

    bool _activated = false;
    bool _matchedSS = false;
    bool _wantDiePost = false;
    Weak<Sprite> _activeGlow; ///< the idle animation that shows the active look
};

} // namespace game
