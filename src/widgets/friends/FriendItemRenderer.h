#pragma once

#include "social/friends/FriendData.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace game {

class Button;
class ImageLoader;

/// The tile of one friend: photo, name, points on the level, and a heart that sends them a life.
class FriendItemRenderer : public ItemRenderer<FriendData, GUIPart> {
public:
    FriendItemRenderer();
    ~FriendItemRenderer() override;

    double w() const override { return _size.x; }
    double h() const override { return _size.y; }

private:
    void onConstructComplete() override;
    void showItem() override;
    void showName();
    void showHeart();

    Point _size{182, 46}; ///< until it is built
    Ref<Button> _heart;
    Ref<ImageLoader> _photo;
    Ref<DisplayObject> _vip;
};

} // namespace game
