#pragma once

#include "engine/display/Sprite.h"
#include "widgets/map/TapWatch.h"

namespace game {

class AssetStores;

/// The gate from the first world to Mirel's. It takes the place of a node in its location's view, and adds the area
/// that takes its taps to that view.
class MapPortal : public Sprite {
public:
    MapPortal(DisplayObject& anchor, AssetStores* assets, Point offset, bool isMirrored = false);

    Weak<DisplayObject> point; ///< the button beside it, if there is one

protected:
    void made() override;

private:
    static void open(int fromScreen);
    void onTouch(TouchEvent& event);

    Ref<DisplayObject> _anchor;
    Ref<DisplayObject> _gate;
    Ref<DisplayObject> _portalQuad;
    TapWatch _tap;
};

} // namespace game
