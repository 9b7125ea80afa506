#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

/// What a bee leaves behind: a blocker that goes at one hit, or with a plain removal beside it.
class Honeycomb : public Fruit {
public:
    Honeycomb() : Fruit(HONEYCOMB, COLOR_NONE) {}
    void dispose() override;

    void damage(const Hit&) override;
    void burnNear(const NearHit& hit) override;
    bool wantDie() const override { return _wantDie && slot(); }
};

} // namespace game
