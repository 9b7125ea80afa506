#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

class VoodooAnimation;

/// A doll that sits in its cell until a hit or a match beside it scares it away. It never wants to die: it counts for
/// its goal and empties its cell by itself, during the hit. `TaskDropVoodoo` brings new dolls and moves the old ones.
class Voodoo : public Fruit {
public:
    static constexpr const char* DEFAULT_ICON = "doll";
    /// The event at the end of hiding. A doll that is disposed before that sends it as it goes.
    static constexpr const char* HIDE_ANIM = "hide";

    Voodoo();
    ~Voodoo() override;
    void dispose() override;

    // Hits.
    void damage(const Hit& hit) override;
    void burnNear(const NearHit& hit) override;
    void burnNearCombination(int color, const std::vector<Cell*>& cells) override;

    // Moving house.
    void playHideAnim();
    void playShowAnim();

protected:
    void draw() override;

private:
    void countForGoal() const;
    void endHiding();

    Ref<VoodooAnimation> _skin;
    bool _hiding = false;
};

} // namespace game
