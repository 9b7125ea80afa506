#include "kit/Gestures.h"

#include "engine/base/Error.h"
#include "engine/input/Input.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"

#include <algorithm>
#include <cmath>

namespace kit {

using namespace eng;

namespace {

std::vector<DisplayObject*> childrenFromFront(DisplayObject& object) {
    std::vector<DisplayObject*> children;
    if (&object == &stage())
        children.push_back(stage().overlay());
    if (const Sprite* sprite = object.asSprite())
        children.insert(children.end(), sprite->children().rbegin(), sprite->children().rend());
    return children;
}

DisplayObject* search(DisplayObject& parent, std::string_view path, bool visibleOnly) {
    const std::size_t slash = path.find('/');
    for (DisplayObject* child : childrenFromFront(parent)) {
        if (visibleOnly && !child->visible())
            continue;
        DisplayObject* found = nullptr;
        if (child->name() == path.substr(0, slash))
            found = slash == std::string_view::npos ? child : search(*child, path.substr(slash + 1), visibleOnly);
        if (found || (found = search(*child, path, visibleOnly)))
            return found;
    }
    return nullptr;
}

void describe(DisplayObject& parent, std::size_t depth, std::string& text) {
    for (DisplayObject* child : childrenFromFront(parent)) {
        const bool named = !child->name().empty();
        if (named)
            text += std::string(2 * depth, ' ') + child->name() + (child->visible() ? "" : " (invisible)") +
                    (child->touchable() ? "" : " (untouchable)") + "\n";
        describe(*child, depth + named, text);
    }
}

} // namespace

DisplayObject* findNode(std::string_view path, DisplayObject* root) {
    DisplayObject& top = root ? *root : stage();
    DisplayObject* visible = search(top, path, true);
    return visible ? visible : search(top, path, false);
}

DisplayObject& node(std::string_view path, DisplayObject* root) {
    DisplayObject* found = findNode(path, root);
    if (!found)
        throw Error("There is no node \"" + std::string(path) + "\" in:\n" + describeTree(root));
    return *found;
}

std::string describeTree(DisplayObject* root) {
    std::string text;
    describe(root ? *root : stage(), 0, text);
    return text;
}

Spot::Spot(const DisplayObject* object) {
    if (!object)
        throw Error("A gesture on a node that is not there");
    point = object->boundsIn(nullptr).center();
}

bool reachable(const DisplayObject* object) {
    const DisplayObject* link = stage().targetAt(Spot(object).point, !engine().running());
    while (link && link != object)
        link = link->parent();
    return link != nullptr;
}

void tap(Spot spot) {
    press(spot);
    release();
}

void drag(Spot from, Spot to, double seconds) {
    const int moves = std::max(1, static_cast<int>(std::ceil(seconds * engine().frameRate())));
    press(from);
    for (int i = 1; i <= moves; ++i)
        moveTo(from.point + (to.point - from.point) * (static_cast<double>(i) / moves));
    release();
}

void press(Spot spot) {
    input().down(Input::FINGER, spot.point.x, spot.point.y);
    stepFrames(1);
}

void moveTo(Spot spot) {
    input().move(Input::FINGER, spot.point.x, spot.point.y);
    stepFrames(1);
}

void release() {
    input().up(Input::FINGER);
    stepFrames(1);
}

} // namespace kit
