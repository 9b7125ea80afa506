#include "robot/journey/Sight.h"

#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/text/TextField.h"
#include "showroom/Inspection.h"

namespace game::Sight {
namespace {

void collect(DisplayObject& node, const Test& test, std::vector<DisplayObject*>& found) {
    if (!node.visible() || node.alpha() == 0)
        return;
    if (test(node))
        found.push_back(&node);
    if (const Sprite* sprite = node.asSprite())
        for (DisplayObject* child : sprite->children())
            collect(*child, test, found);
}

DisplayObject* frontmost(DisplayObject& root, const Test& test) {
    const std::vector<DisplayObject*> found = all(root, test);
    return found.empty() ? nullptr : found.back();
}

} // namespace

std::vector<DisplayObject*> all(DisplayObject& root, const Test& test) {
    std::vector<DisplayObject*> found;
    collect(root, test, found);
    return found;
}

DisplayObject* named(DisplayObject& root, std::string_view name) {
    // A button and its picture may share their name.
    const std::vector<DisplayObject*> found = all(root, [name](DisplayObject& node) { return node.name() == name; });
    return found.empty() ? nullptr : found.front();
}

DisplayObject* showing(DisplayObject& root, std::string_view text) {
    return frontmost(root, [text](DisplayObject& node) {
        const auto* field = dynamic_cast<const TextField*>(&node);
        return field && field->text() == text;
    });
}

std::vector<DisplayObject*> buttons(DisplayObject& root) {
    return all(root, [](DisplayObject& node) { return node.has(TouchEvent::TOUCH) && Inspection::touchPlace(node); });
}

std::vector<DisplayObject*> holes(DisplayObject* root) {
    if (!root)
        return {};
    return all(*root, [root](DisplayObject& node) {
        return &node != root && node.has(TouchEvent::TOUCH) && !reaches(middleOf(node), *root);
    });
}

std::string nameOf(const DisplayObject& node) {
    return node.name().empty() && node.parent() ? nameOf(*node.parent()) + "/" : node.name();
}

bool isTouchable(const DisplayObject& node) {
    return node.touchable() && (!node.parent() || isTouchable(*node.parent()));
}

Point middleOf(const DisplayObject& node) {
    const Rect area = node.boundsIn(nullptr);
    return {area.x + area.width / 2, area.y + area.height / 2};
}

bool reaches(Point place, const DisplayObject& node) {
    const DisplayObject* target = stage().targetAt(place);
    return target == &node || (node.asSprite() && node.asSprite()->contains(target));
}

bool tap(DisplayObject* node) {
    const std::optional<Point> place = node ? Inspection::touchPlace(*node) : std::nullopt;
    if (place)
        input().tap(place->x, place->y);
    return place.has_value();
}

} // namespace game::Sight
