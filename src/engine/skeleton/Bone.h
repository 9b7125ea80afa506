#pragma once

#include "engine/display/Image.h"
#include "engine/display/Sprite.h"

#include <memory>

namespace eng {

class Pose;

/// A bone or a slot of an armature, as the game sees it: a place to ask for and to hang own objects on. A bone is the
/// same as its first slot.
class Bone : public Object {
public:
    static constexpr int NO_SLOT = -1;

    /// See Armature::bone() and Armature::slot().
    Bone(std::shared_ptr<Pose> pose, Ref<Sprite> armatureDisplay, int bone, int slot);

    /// In the coordinates of the armature's display.
    Point position() const;
    /// A sprite that moves, turns, scales and fades with the bone. One of a bone without slots lies on top.
    Sprite* holder();
    /// What is shown in the holder, or none.
    DisplayObject* display();
    /// Shows an object of the game, at 0, 0, unscaled and unturned; none clears. Key frames no longer change the
    /// picture then. Returns what was shown before, not disposed.
    Ref<DisplayObject> setDisplay(Ref<DisplayObject> object);

private:
    friend class Armature;

    void follow();
    void showPicture();

    std::shared_ptr<Pose> _pose;
    Ref<Sprite> _armatureDisplay;
    int _bone;
    int _slot;
    Ref<Sprite> _holder;
    Ref<Image> _picture; ///< shows the slot's pictures until the game sets a display
    Ref<DisplayObject> _own;
};

} // namespace eng
