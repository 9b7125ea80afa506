#pragma once

#include "player/catalog/LocationList.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"
#include "widgets/map/TapWatch.h"

namespace game {

class HintContainer;

/// One location in the overview: its picture and its range of levels. It is grey and takes no tap until the player has
/// reached it.
class LocationIcon : public ItemRenderer<Location, GUIPart> {
public:
    using OnTap = std::function<void(const Location&)>;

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
    TapWatch _tap;
};

} // namespace game
