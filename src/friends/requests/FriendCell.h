#pragma once

#include "state/SocApiUser.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace eng {
class TouchEvent;
}

namespace game {

class CheckBox;
class HintMarker;
class ImageLoader;

/// One friend in a dialog where friends are picked: photo, name, and a box that shows what UserIdSelector says. The
/// whole cell takes the tap. A friend who may not be asked is dimmed.
class FriendCell : public ItemRenderer<Ref<SocApiUser>, GUIPart> {
public:
    ~FriendCell() override;

    double w() const override { return _size.x; }
    double h() const override { return _size.y; }

    /// Whether the friend has helped to unlock the level of the main map on which the player stands.
    static bool hasHelped(const SocApiUser& user);

protected:
    /// A name with more letters than `longestName` is cut, and set small.
    explicit FriendCell(size_t longestName);

    void onConstructComplete() override;
    void showItem() override;

    virtual bool mayBeAsked() const = 0;
    /// What else happens when they may not be: as it is, they are unticked.
    virtual void onRefused();
    virtual void onTap() = 0;

    HintMarker& touchArea() const { return *_touchArea; }

private:
    void showName();
    void showTick();
    void test();
    void onTouch(TouchEvent& event);

    size_t _longestName;
    Point _size;
    Ref<CheckBox> _box;
    Ref<ImageLoader> _photo;
    Ref<HintMarker> _touchArea;
};

} // namespace game
