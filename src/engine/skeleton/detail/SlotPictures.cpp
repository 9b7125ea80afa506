/*
 * Draws, measures and hit-tests a run of slots by reading their pictures and bones from a shared
 * pose. Several runs can share one pose: `replaceSlot()` cuts a run around a slot and puts a
 * holder between the parts, so the order from back to front is kept.
 */
#include "engine/skeleton/detail/SlotPictures.h"

#include "engine/display/Sprite.h"
#include "engine/render/Painter.h"
#include "engine/skeleton/detail/Pose.h"

namespace eng {
namespace {

Rect areaOf(const Rig::Picture& picture) {
    return {0, 0, picture.texture->width(), picture.texture->height()};
}

} // namespace

SlotPictures::SlotPictures(std::shared_ptr<Pose> pose, int begin, int end)
    : _pose(std::move(pose)), _begin(begin), _end(end) {}

// Looks for the run of this pose that contains the slot. Cutting slot 2 out of the run 0 to 5
// leaves the children 0 to 2, the holder, and 3 to 5, where each end is excluded.
void SlotPictures::replaceSlot(Sprite& display, Pose& pose, int slot, Ref<Sprite> holder) {
    for (int index = 0; index < display.count(); ++index) {
        const Ref<SlotPictures> run = dynamic_cast<SlotPictures*>(display.at(index));
        if (!run || run->_pose.get() != &pose || slot < run->_begin || slot >= run->_end)
            continue;
        // The rear part goes in first and the holder then at the same index, which pushes that
        // part behind it. Its end must be read before the run is shortened below.
        if (slot + 1 < run->_end)
            display.addAt(make<SlotPictures>(run->_pose, slot + 1, run->_end), index + 1);
        display.addAt(std::move(holder), index + 1);
        run->_end = slot;
        if (run->_begin == run->_end)
            display.remove(run);
        return;
    }
    display.add(std::move(holder));
}

bool SlotPictures::hits(Point local) {
    for (int slot = _begin; slot < _end; ++slot) {
        const Rig::Picture* picture = _pose->picture(slot);
        if (!picture)
            continue;
        // Read from right to left: from the texture to the bone, then to the armature.
        const Matrix place = _pose->slotBone(slot) * picture->onBone;
        // A picture scaled to nothing has no inverse and cannot be hit.
        if (place.determinant() != 0 && areaOf(*picture).contains(place.inverse().apply(local)))
            return true;
    }
    return false;
}

// Gives nothing when no slot of the range shows a picture, so the caller can tell that from an
// empty area.
std::optional<Rect> SlotPictures::boundsOfSlots(int begin, int end, const Matrix& toSpace) const {
    std::optional<Rect> all;
    for (int slot = begin; slot < end; ++slot) {
        if (const Rig::Picture* picture = _pose->picture(slot)) {
            const Rect one = (toSpace * _pose->slotBone(slot) * picture->onBone).apply(areaOf(*picture));
            all = all ? enclosing(*all, one) : one;
        }
    }
    return all;
}

Rect SlotPictures::contentBounds(const Matrix& toSpace) const {
    if (const std::optional<Rect> own = boundsOfSlots(_begin, _end, toSpace))
        return *own;
    // Even a point counts in the display's bounds, so a run that shows nothing puts it where the other pictures are.
    const std::optional<Rect> all = boundsOfSlots(0, _pose->rig().data().slotCount(), toSpace);
    // If the slots of the pose together cover 0 to 100, the point lies at 50; if none shows a
    // picture, it is the local origin.
    const Point point = all ? all->center() : toSpace.apply(Point{});
    return {point.x, point.y, 0, 0};
}

void SlotPictures::render(Painter& painter) {
    const std::vector<SlotData>& slots = _pose->rig().data().slots;
    // Later slots are drawn over earlier ones.
    for (int slot = _begin; slot < _end; ++slot) {
        const Rig::Picture* picture = _pose->picture(slot);
        if (picture && _pose->alpha(slot) > 0)
            painter.draw(*picture->texture, _pose->slotBone(slot) * picture->onBone,
                         withAlpha(_pose->color(slot), _pose->alpha(slot)), slots[size_t(slot)].blend);
    }
}

} // namespace eng
