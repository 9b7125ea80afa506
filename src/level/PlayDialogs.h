#pragma once

#include "match3/standin/StandInDialogs.h"

namespace eng {
class Sprite;
}

namespace game {

/// The stand-in dialogs with a face: a `Card` for each, and the two banners.
class PlayDialogs : public StandInDialogs {
public:
    explicit PlayDialogs(Sprite& layer);

    Ref<DisplayObject> makeWinnerBonusTitle() override;
    Ref<DisplayObject> makeWinBanner(Action onDone) override;

private:
    void changed() override;

    Weak<Sprite> _layer;
};

} // namespace game
