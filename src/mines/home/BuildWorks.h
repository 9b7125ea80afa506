#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/display/Sprite.h"

#include <vector>

namespace game {

/// One build animation: a hammer at each place, and dust at every stroke. The first hammer sets the pace. Disposing
/// takes the hammers away; the dust settles by itself.
class BuildWorks final : public Object {
public:
    static constexpr int STROKES = 4;

    /// With `travels`, the first hammer moves on to the next place after every second stroke, and ends the works when
    /// there is none.
    BuildWorks(Sprite& ground, std::vector<Point> places, bool travels, Callback<> onComplete);
    void dispose() override;

private:
    void made() override;
    void onStroke();
    void travel();
    void raiseDust(const DisplayObject& hammer) const;

    Sprite& _ground;
    std::vector<Point> _places;
    bool _travels;
    Callback<> _onComplete;
    std::vector<Ref<Sprite>> _hammers;
    int _strokes = 0;
};

} // namespace game
