#pragma once

#include "player/catalog/LocationList.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace eng {
class TouchEvent;
}

namespace game {

class HintContainer;

/// One location in the overview: its picture and its range of levels. It is grey and takes no tap until the player has
/// reached it.
class LocationIcon : public ItemRenderer<Location, GUIPart> {
public:
    using OnTap = std::function<void(const Location&)>;

    /// The touch that is on any icon now will be no tap.
    static void cancelTap();

    LocationIcon(AssetManagerZip* assets, OnTap onTap);
    ~LocationIcon() override;

private:
    void onConstructComplete() override;
    void showItem() override;
    void addPicture();
    bool isLocked() const;
    void onTouch(TouchEvent& event);

    OnTap _onTap;
    Ref<HintContainer> _hint;
    Ref<Sprite> _place; ///< of the picture
    bool _hasPicture = false;
};

} // namespace game
