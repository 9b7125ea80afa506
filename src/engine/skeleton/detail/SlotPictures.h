#pragma once

#include "engine/display/DisplayObject.h"

#include <memory>

namespace eng {

class Pose;

/// Draws a run of neighbouring slots straight from the pose, without an object for each. The display of an armature
/// begins with one for all slots; where the game asks for the holder of a slot, the run is cut in two around it.
class SlotPictures : public DisplayObject {
public:
    /// The slots from `begin` up to, but without, `end`.
    SlotPictures(std::shared_ptr<Pose> pose, int begin, int end);

    /// Puts the holder in the slot's place among the children of the display; on top when the slot is not there.
    static void replaceSlot(Sprite& display, Pose& pose, int slot, Ref<Sprite> holder);

    bool hits(Point local) override;

protected:
    Rect contentBounds(const Matrix& toSpace) const override;
    void render(Painter& painter) override;

private:
    std::optional<Rect> boundsOfSlots(int begin, int end, const Matrix& toSpace) const;

    std::shared_ptr<Pose> _pose;
    int _begin;
    int _end;
};

} // namespace eng
