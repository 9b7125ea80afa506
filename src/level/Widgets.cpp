/*
 * Builds the plain display objects of a screen, adds each to its parent at once, and hands back a
 * bare pointer for later changes. The two kinds of lettering share one helper and differ in colour
 * and outline. Pictures and buttons take their image from the shared assets by name.
 */
#include "level/Widgets.h"

#include "assets/TesselAssets.h"
#include "core/text/FontManager.h"
#include "engine/display/Button.h"
#include "engine/display/Glow.h"
#include "engine/input/TouchEvent.h"

#include <algorithm>

namespace game::Widgets {

namespace {

constexpr double PRESSED_SCALE = 0.93;
constexpr double PLUMPING_PER_SIZE = 0.025;
constexpr double LINE_PER_SIZE = 0.1;
constexpr double LINE_STRENGTH = 20;

// A strong glow reads as a hard edge, so an outline is made from a filter.
Ref<Filter> line(Color color, double width) {
    return make<Glow>(color, 1, width, width, LINE_STRENGTH);
}

TextField* addText(Sprite& parent, Rect box, double size, std::string text, Color color) {
    const auto field = make<TextField>(box.width, box.height, std::move(text), FontManager::defaultFont(), size, color);
    field->setPosition(box.x, box.y);
    field->setAutoScale(true);
    // Lettering takes no touches, so it cannot catch a tap meant for something else.
    field->setTouchable(false);
    parent.add(field);
    return field;
}

} // namespace

DisplayObject* picture(Sprite& parent, std::string_view name, Point place) {
    const Ref<DisplayObject> image = TesselAssets::instance().getImage(name);
    image->setPosition(place);
    parent.add(image);
    return image;
}

void fit(Sprite& parent, const Ref<DisplayObject>& object, Rect box) {
    object->centerPivot();
    // The smaller ratio wins, so nothing sticks out: a 200 by 100 object in a 100 by 100 box gets
    // 0.5. The floor of 1 keeps an empty object from dividing by zero.
    object->setScale(
        std::min(box.width / std::max(1.0, object->width()), box.height / std::max(1.0, object->height())));
    object->setPosition(box.center());
    parent.add(object);
}

TextField* caption(Sprite& parent, Rect box, double size, std::string text) {
    TextField* field = addText(parent, box, size, std::move(text), WHITE);
    // Size 40 gives a white rim of 1 that thickens the letters, then a dark one of 4.
    field->setFilters({line(WHITE, size * PLUMPING_PER_SIZE), line(NIGHT, size * LINE_PER_SIZE)});
    return field;
}

TextField* inkText(Sprite& parent, Rect box, double size, std::string text) {
    return addText(parent, box, size, std::move(text), INK);
}

Sprite* button(Sprite& parent, std::string_view pictureName, Point center, std::function<void()> action) {
    const auto face = make<Button>(TesselAssets::instance().getTexture(pictureName));
    face->setName(std::string(pictureName));
    face->setHandCursor(true);
    face->centerPivot();
    face->setPosition(center);
    face->on(Button::TRIGGERED, face, [action = std::move(action)] { action(); });
    // The listener belongs to the button, so it holds a bare pointer; a Ref here would keep the
    // button alive through itself.
    face->on(TouchEvent::TOUCH, face, [face = face.get()] { face->setScale(face->pressed() ? PRESSED_SCALE : 1); });
    parent.add(face);
    return face;
}

} // namespace game::Widgets
