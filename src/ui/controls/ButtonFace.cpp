#include "ui/controls/ButtonFace.h"

#include "engine/tween/Scheduler.h"

namespace game {

namespace {

constexpr double PRESSED_SCALE = 0.95;
constexpr double PRESS_SECONDS = 0.2;

} // namespace

Ref<ButtonFace> ButtonFace::gather(Sprite& container) {
    const auto face = make<ButtonFace>();
    const std::vector<Ref<DisplayObject>> children = container.children();
    // The face is in place first, so that the children never leave the stage and their own controls live on.
    container.add(face);
    for (const Ref<DisplayObject>& child : children)
        face->add(child);
    face->centerPivot();
    face->setPosition(face->width() / 2, face->height() / 2);
    return face;
}

void ButtonFace::show(BaseButton::State state) {
    if (state == BaseButton::HOVER_IN_STATE || state == BaseButton::DISABLED_STATE)
        return;
    tween(this, PRESS_SECONDS, "easeOutBack")
        ->to("scale", state == BaseButton::DOWN_STATE ? PRESSED_SCALE : 1)
        ->owner(this);
}

} // namespace game
